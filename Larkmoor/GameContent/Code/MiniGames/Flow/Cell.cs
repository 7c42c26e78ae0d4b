/*
 * Draws one cell of the pipe board and passes touches on it to whoever listens. Init places the
 * cell and clears it; SetTube must follow before ShowJack, which reads the pipe's number. After
 * that SetSprite shows the piece that runs through the cell, and ClearPath takes it away again.
 * Tube is the state that decides much of this: a tap keeps it when the path is cleared, and a
 * hinted pipe keeps its drawing too.
 */
using System.Globalization;

namespace Larkmoor.MiniGames.Flow;

/// <summary>A cell of the wall: a piece of pipe may run through it, or a tap sits on it.</summary>
public sealed class Cell : MonoBehaviourEx
{
    private const float GlowAlpha = 0.7f, GlowSeconds = 0.75f, ArrowSeconds = 1;
    private static readonly HashSet<string> wireSprites = ["DownLeft", "DownRight", "UpLeft", "UpRight", "Vertical", "Horisontal"];

    public event Action<Cell>? OnDown, OnOver, OnUp;

    public SceneSprite? tubeSprite, shineSprite, glowSprite, wireSprite, jackSprite, jackBackSprite, signSprite;
    public PrefabLoader? connectEffect, disconnectEffect, blockEffect, hintAnimation;
    public SceneObject? tutorialArrowPrefab;

    /// <summary>As large as it is drawn.</summary>
    public Vector2 startTileSize = new(200, 200);

    private SceneObject? tutorialArrow;
    private bool isJack;

    public int X { get; private set; }
    public int Y { get; private set; }

    /// <summary>A tap always belongs to its pipe, any other cell to the one that runs through it.</summary>
    [NotAuthored] public Tube? Tube { get; set; }

    /// <summary>When the path finder was last here.</summary>
    [NotAuthored] public int TimeStamp { get; set; }

    public void Init(int x, int y, int tilesX, int tilesY, int boardSizeX, int boardSizeY)
    {
        (X, Y) = (x, y);
        var (w, h) = ((float)boardSizeX / tilesX, (float)boardSizeY / tilesY);
        // Puts the cell's middle on a board centred on zero: with a board 800 wide and 4 tiles, w
        // is 200 and column 0 lands at -300.
        Transform.LocalPosition = new Vector3(w * x + w / 2 - boardSizeX / 2f, h * y + h / 2 - boardSizeY / 2f, 0);
        // The width sets both scales, so the art keeps its proportions even when cells are not
        // square; the height affects only the position.
        Transform.LocalScale = new Vector3(w / startTileSize.X, w / startTileSize.X, 1);
        Clear();
    }

    protected override void WhenStarted()
    {
        InputSinkSafe.OnDown += _ => Guard.Each(OnDown, this);
        InputSinkSafe.OnOver += _ => Guard.Each(OnOver, this);
        InputSinkSafe.OnUpOutside += _ => Guard.Each(OnUp, this);
    }

    public void SetTube(Tube tube)
    {
        Tube = tube;
        tubeSprite!.Color = jackSprite!.Color = tube.Color;
        // Takes the pipe's colour but keeps the glow's own alpha, which ShowGlow animates.
        glowSprite!.Color = tube.Color.A(glowSprite.Color.A);
    }

    /// <param name="name">The shape of the piece; empty for none.</param>
    public void SetSprite(string name)
    {
        var shown = name != "";
        // The glow is left as it is here, even for an empty name; Hide is what turns it off.
        tubeSprite!.SceneObject.Active = shineSprite!.SceneObject.Active = shown;
        if (!shown)
        {
            wireSprite!.SceneObject.Active = false;
            return;
        }
        tubeSprite.SpriteName = name;
        shineSprite.SpriteName = name + "Shine";
        // Other shapes leave the wire sprite's name as it was. The wire is not shown here; for a
        // plain cell that is up to ShowWired.
        if (wireSprites.Contains(name)) wireSprite!.SpriteName = name + "Lock";
        if (!isJack)
        {
            glowSprite!.SpriteName = name + "Glow";
            return;
        }
        // A tap gets past the return above, so it keeps the glow from ShowJack. Its wire is shown
        // only while it is an end of its pipe and on the path, and the spiral then replaces any
        // lock name.
        wireSprite!.SceneObject.Active = Tube is { } tube && tube.IsConector(this) && tube.IsPath(this);
        if (wireSprite.SceneObject.Active) wireSprite.SpriteName = name + "Spiral";
    }

    private void Hide()
    {
        foreach (var part in new[] { tubeSprite, shineSprite, glowSprite, wireSprite }) part!.SceneObject.Active = false;
    }

    /// <summary>No pipe runs here any more, unless the tool has bound it.</summary>
    public void ClearPath()
    {
        if (Tube is { IsHinted: true }) return;
        Hide();
        // A tap stays with its pipe. "is not true" also covers a cell that has no pipe.
        if (Tube?.IsConector(this) is not true) Tube = null;
    }

    /// <summary>
    /// Unlike ClearPath, this spares neither taps nor hinted pipes.
    /// </summary>
    public void Clear()
    {
        Hide();
        foreach (var part in new[] { jackSprite, jackBackSprite, signSprite }) part!.SceneObject.Active = false;
        Tube = null;
    }

    public void ShowJack()
    {
        isJack = true;
        foreach (var part in new[] { jackSprite, jackBackSprite, signSprite }) part!.SceneObject.Active = true;
        signSprite!.SpriteName = "tap-sign-" + Tube!.Number.ToString(CultureInfo.InvariantCulture);
        glowSprite!.SpriteName = "ConectorGlow";
    }

    public void ShowGlow()
    {
        glowSprite!.SceneObject.Active = true;
        // Starts unseen and rises to 0.7 in three quarters of a second; without this reset a
        // second call would start from the alpha left by the first.
        glowSprite.Color = glowSprite.Color.A(0);
        Tweens.Alpha(glowSprite, GlowAlpha, GlowSeconds);
    }

    public void ShowWired() => wireSprite!.SceneObject.Active = true;

    public void PlayConnectEffect() => Play(connectEffect);
    public void PlayDisconnectEffect() => Play(disconnectEffect);
    public void PlayBlockEffect() => Play(blockEffect);
    public void PlayHintAnimation() => hintAnimation?.CreateInstance();

    private static void Play(PrefabLoader? effect) => effect?.GetComponent<ParticleSystem>()?.Play();

    public void ShowTutorialArrow()
    {
        if (tutorialArrowPrefab is null) return;
        tutorialArrow = SceneObject.Copy(tutorialArrowPrefab, SceneObject);
        tutorialArrow.Active = true;
        tutorialArrow.SetSceneLayerRecursively();
    }

    public void HideTutorialArrow()
    {
        // Does nothing if no arrow was made, if it has been destroyed, or if it has no sprite to
        // fade.
        if (tutorialArrow is not { Exists: true } arrow || arrow.GetBelow<SceneSprite>() is not { } sprite) return;
        // The arrow is switched off only after the fade, and is kept rather than destroyed.
        Tweens.Alpha(sprite, 0, ArrowSeconds).OnDone(() => arrow.Active = false);
    }

    protected override void WhenDestroyed()
    {
        // Drops the listeners, so a destroyed cell no longer holds on to them.
        OnDown = OnOver = OnUp = null;
        base.WhenDestroyed();
    }
}
