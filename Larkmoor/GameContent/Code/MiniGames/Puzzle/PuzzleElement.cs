/*
 * Carries one tile of a cut-up picture through shuffling, dragging, swapping and completion. Init
 * cuts the tile out, MoveTo scatters it and SetIdleState opens it to input. A drop or Swap then
 * settles the tiles and MoveToTile slides the piece there, after which it waits in Idle or becomes
 * Completed. The piece keeps its tile numbers and the game keeps a grid of pieces; SetTile writes
 * both. The colour and sepia materials are shared by the pieces, while each has its own for the
 * crossfade.
 */
namespace Larkmoor.MiniGames.Puzzle;

/// <summary>A piece of the picture. It knows where it belongs, and changes places with whatever it is put on.</summary>
public sealed class PuzzleElement : MonoBehaviourEx
{
    public enum StateType { Start = 0, Shuffle = 1, Idle = 2, Drag = 3, MoveToTile = 4, Hint = 5, Completed = 6 }

    public const float ShuffleMoveTime = 0.2f, MoveToTileTime = 0.25f;
    /// <summary>
    /// The flash is part of the half second: 0.05 to brighten, then 0.45 to fall back.
    /// </summary>
    private const float CompleteSeconds = 0.5f, FlashSeconds = 0.05f, Flash = 1.6f;
    private const int Queue = 3000;

    // Of all pieces, so that they fade as one.
    private static Material? colorMaterial, sepiaMaterial;

    public event Action<PuzzleElement>? OnClick, OnDragStart, OnCompleted;

    public SlicedSprite? selectionSprite, frameSprite;

    /// <summary>How far they reach beyond the tile.</summary>
    public float selectionBorderSize = 20, frameBorderSize = 3;
    public string shader = "Sepia";

    private PuzzleGame game = null!;
    private DragAndDropController dragAndDropController = null!;
    private ClippedSpriteCustom sprite = null!;
    private Material? crossfadeMaterial;
    private Vector2 spriteSize, tileSize;
    /// <summary>
    /// The tile numbers say where the piece is, prev where it was before the last
    /// UpdateTilePosition, and target where it belongs.
    /// </summary>
    private int tileX, tileY, prevTileX, prevTileY, targetTileX, targetTileY, tilesCountX, tilesCountY, spriteAplhaTweenId = -1, moveTweenId = -1;
    private PuzzleElement? prevElem;
    private float zPosition;
    private bool isSelected, flippedX;
    private StateType state;

    public StateType State
    {
        get => state;
        private set
        {
            // Drag has to be included, or the controller would be switched off in the middle of a
            // drag. The controller is found in WhenCreated, so no state may be set before that.
            state = value;
            dragAndDropController.Enabled = value is StateType.Idle or StateType.Drag;
        }
    }

    public int TargetTileX => targetTileX;
    public int TargetTileY => targetTileY;
    public Vector2 TileSize => tileSize;

    protected override void WhenCreated()
    {
        base.WhenCreated();
        dragAndDropController = this.Get<DragAndDropController>()!;
        dragAndDropController.Enabled = false;
        dragAndDropController.OnDown += Press;
        dragAndDropController.OnStart += StartDrag;
        dragAndDropController.OnFinish += Drop;
        dragAndDropController.OnClick += Release;
    }

    public void Init(PuzzleGame of, int x, int y, int tilesX, int tilesY, bool flipX, SceneObject picture)
    {
        (game, flippedX) = (of, flipX);
        (targetTileX, targetTileY, tileX, tileY, tilesCountX, tilesCountY) = (x, y, x, y, tilesX, tilesY);
        // Needs the tile counts and the target from above, and works out spriteSize and tileSize,
        // which the lines below use.
        ShowPicture(picture);
        var board = game.Activator.board!;
        var scale = new Vector2(board.LocalScale.X, board.LocalScale.Y);
        dragAndDropController.restrictMovePosition = true;
        // Keeps the middle of the piece between the middles of the outermost tiles. A picture 800
        // wide with tiles of 200 leaves 600, or 300 to either side of the board's middle.
        dragAndDropController.bounds = new Bounds(board.Position, new Vector3((spriteSize - tileSize) * scale, 0));
        this.Get<BoxCollider>()!.Size = new Vector3(tileSize, 1);
        selectionSprite!.Size = tileSize + new Vector2(2 * selectionBorderSize);
        selectionSprite.Color = selectionSprite.Color.WithAlpha(0);
        selectionSprite.SceneObject.Active = false;
        // Equally thick whatever the board's scale
        frameSprite!.Size = tileSize * scale + new Vector2(2 * frameBorderSize);
        // Cancels the board's scale, which the size already contains. At scale 0.5 a tile of 200
        // gives 100 + 6, and that 6 is not shrunk again.
        frameSprite.Transform.LocalScale = new Vector3(Vector2.One / scale, 1);
        frameSprite.SceneObject.Active = false;  // the whole picture has no seams
    }

    private void ShowPicture(SceneObject picture)
    {
        sprite = SceneObject.Copy(picture, SceneObject).Get<ClippedSpriteCustom>()!;
        var (w, h) = (1f / tilesCountX, 1f / tilesCountY);
        // A flipped picture is cut from the opposite column, as each piece is mirrored by itself:
        // of 4 columns, target 0 shows column 3.
        sprite.Clip = new Rect((flippedX ? tilesCountX - 1 - targetTileX : targetTileX) * w, targetTileY * h, w, h);
        sprite.FlipX = flippedX;
        spriteSize = sprite.UntrimmedBounds.Size.ToVector2();
        tileSize = spriteSize * new Vector2(w, h);
        // Shifts the whole picture back, so that the visible part lies around the piece's own
        // origin. The cut follows the target, but the piece is put on its present tile, which may
        // be another when UpdateSprite calls this.
        sprite.Transform.LocalPosition = -PlaceOf(targetTileX, targetTileY, 0);
        Transform.LocalPosition = GetTilePosition();
    }

    /// <summary>
    /// The middle of a tile, measured from the middle of the picture. With a width of 800 and 4
    /// columns, column 0 lies at 100 - 400 = -300.
    /// </summary>
    private Vector3 PlaceOf(int x, int y, float z) => new(tileSize * new Vector2(x + 0.5f, y + 0.5f) - spriteSize / 2, z);

    public Vector3 GetTilePosition() => PlaceOf(tileX, tileY, zPosition);

    public void SetTile(int x, int y)
    {
        (tileX, tileY) = (x, y);
        // Only the records change here; the piece itself moves with MoveToTile.
        game.SetElement(x, y, this);
    }

    /// <summary>Moves to another piece's place, since the picture is scattered.</summary>
    public void MoveTo(PuzzleElement other)
    {
        State = StateType.Shuffle;
        frameSprite!.SceneObject.Active = true;
        InstancesManager.BatteryManager.AcquireResources(ShuffleMoveTime);
        // The other's place is read at the call, so that piece should not have left it yet.
        // Afterwards this one is in Start and takes no input until SetIdleState.
        Tweens.MoveLocal(SceneObject, other.Transform.LocalPosition, ShuffleMoveTime).OnDone(() =>
        {
            State = StateType.Start;
            UpdateTilePosition();
        });
    }

    public void SetIdleState() => State = StateType.Idle;

    /// <summary>Takes the tile below its middle, unless a piece lies there that cannot leave.</summary>
    private void UpdateTilePosition()
    {
        (prevTileX, prevTileY) = (tileX, tileY);
        // The reverse of PlaceOf. For a width of 800 and tiles of 200, x = -120 gives (-120 + 400
        // - 100) / 200 = 0.9, so column 1. The clamp brings anything beyond the edge to the
        // outermost tile.
        var tile = (Transform.LocalPosition.ToVector2() + spriteSize / 2 - tileSize / 2) / tileSize;
        tileX = Math.Clamp((int)MathF.Round(tile.X), 0, tilesCountX - 1);
        tileY = Math.Clamp((int)MathF.Round(tile.Y), 0, tilesCountY - 1);
        // Read before the grid is overwritten, because Drop needs the piece that lay here. If that
        // piece cannot leave, the grid keeps it although tileX and tileY have already changed;
        // Drop then sets them back.
        prevElem = game.GetElement(tileX, tileY);
        if (prevElem.State is StateType.Start or StateType.Shuffle or StateType.Idle) game.SetElement(tileX, tileY, this);
    }

    private void Press()
    {
        if (state != StateType.Idle) return;
        ShowSelection();
        PuzzleGame.Play("select_tile");
    }

    private void Release()
    {
        if (state == StateType.Idle) Guard.Each(OnClick, this);
    }

    private void StartDrag()
    {
        if (state != StateType.Idle) return;
        State = StateType.Drag;
        Guard.Each(OnDragStart, this);
    }

    private void Drop()
    {
        if (state != StateType.Drag) return;
        UpdateTilePosition();
        if (prevElem is { } other && other != this)
        {
            // The grid already holds this piece on the new tile, so the other gets the one it came
            // from: dropped from (0, 0) on (2, 1), it sends the piece there to (0, 0). If the
            // other is completed or still moving, this piece returns instead.
            if (other.State == StateType.Idle)
            {
                other.SetTile(prevTileX, prevTileY);
                other.SetTopZPosition();
                SetTopZPosition();
                other.MoveToTile();
                PuzzleGame.Play("move_tiles");
            }
            else SetTile(prevTileX, prevTileY);
        }
        // Runs after a drop on its own tile too, so that the piece slides back to the middle.
        MoveToTile();
        SetSelection(false);
    }

    public void MoveToTile()
    {
        State = StateType.MoveToTile;
        InstancesManager.BatteryManager.AcquireResources(MoveToTileTime);
        // The goal comes from the tile numbers and zPosition, so both must be set before the call.
        // On arrival Idle is set first, since CheckCompleted does nothing in any other state.
        StopAndPlayTween(ref moveTweenId, false, () => Tweens.MoveLocal(SceneObject, GetTilePosition(), MoveToTileTime).OnDone(() =>
        {
            State = StateType.Idle;
            SetDefaultZPosition();
            if (isSelected) SetSelection(false);
            CheckCompleted();
        }));
    }

    public void Swap(PuzzleElement other)
    {
        // Kept aside because SetTile overwrites them. Both tiles are settled before either piece
        // sets off.
        var (x, y) = (tileX, tileY);
        SetTile(other.tileX, other.tileY);
        other.SetTile(x, y);
        MoveToTile();
        other.MoveToTile();
    }

    public bool IsTargetPositoin() => (tileX, tileY) == (targetTileX, targetTileY);

    private void CheckCompleted()
    {
        if (state != StateType.Idle || !IsTargetPositoin()) return;
        // Set before the event, so that listeners already find the piece completed and closed to
        // input.
        State = StateType.Completed;
        CompleteAnimation();
        Guard.Each(OnCompleted, this);
    }

    public void SetSelection(bool selected)
    {
        // Without a glow, or once it is destroyed, nothing changes, not even isSelected.
        if (selectionSprite is not { Exists: true } glow) return;
        isSelected = selected;
        if (selected)
        {
            glow.SceneObject.Active = true;
            // Both fades use the same tween number, so a new one replaces the one before. The glow
            // is switched off only when it has faded out.
            StopAndPlayTween(ref spriteAplhaTweenId, false, () => Tweens.Alpha(glow, 1, 0.2f));
        }
        else if (glow.SceneObject.Active)
            StopAndPlayTween(ref spriteAplhaTweenId, false, () => Tweens.Alpha(glow, 0, 2).Ease(Easing.OutExpo).OnDone(() => glow.SceneObject.Active = false));
        else SetDefaultZPosition();
    }

    public void ShowSelection()
    {
        SetSelection(true);
        SetTopZPosition();
    }

    public void HideSelection()
    {
        SetSelection(false);
        SetDefaultZPosition();
    }

    public void SetTopZPosition() => SetZPosition(game.GetTopZPosition(this));

    public void SetDefaultZPosition()
    {
        // The height taken by SetTopZPosition is handed back to the game before the piece returns
        // to 0.
        game.FreeZPosition(this);
        SetZPosition(0);
    }

    public void SetZPosition(float z)
    {
        zPosition = z;
        Transform.LocalPosition = Transform.LocalPosition with { Z = z };
    }

    public void InitMaterials()
    {
        // Needs the sprite from Init. Without a default material the piece keeps its look and gets
        // no crossfade. The first piece to come here makes the shared materials, and later ones
        // reuse them.
        if (sprite.DefaultMaterial is not { } plain) return;
        colorMaterial ??= new Material(plain) { RenderQueue = Queue };
        if (sepiaMaterial is null)
        {
            sepiaMaterial = new Material(colorMaterial) { Shader = Shader.Find(shader)!, RenderQueue = Queue };
            sepiaMaterial.Set("_Saturate", 1f);
            sepiaMaterial.Set("_SepiaCol", game.Activator.SepiaColor);
        }
        // One for each piece, so that it can turn to colour alone. It starts at the activator's
        // Saturate, while the shared sepia starts at 1 and is brought down by StartSepiaCrossfade.
        crossfadeMaterial = new Material(sepiaMaterial) { RenderQueue = Queue };
        crossfadeMaterial.Set("_Saturate", game.Activator.Saturate);
        sprite.Material = sepiaMaterial;
    }

    public static void StartSepiaCrossfade(PuzzleGameActivator activator, float to, float time)
    {
        // Changes the shared material, so one call fades all pieces that show it. The local keeps
        // hold of it even if ClearMaterials runs during the fade.
        if (sepiaMaterial is { } material) Tweens.Value(activator.SceneObject, 1f, to, time, share => material.Set("_Saturate", share));
    }

    public static void ClearMaterials() => colorMaterial = sepiaMaterial = null;

    /// <summary>For developers: another picture, cut alike.</summary>
    public void UpdateSprite(SceneObject picture)
    {
        // Has to be read before the old sprite is destroyed.
        var wasSepia = sprite.Material is not null && state != StateType.Completed;
        // True while the shared materials still belong to the old picture. The first piece clears
        // them and, unless completed, builds new ones; the next piece's old texture no longer
        // matches, so the new ones stay.
        if (sprite.DefaultMaterial?.MainTexture == colorMaterial?.MainTexture) ClearMaterials();
        sprite.SceneObject.DestroyNow();
        ShowPicture(picture);
        SceneObject.SetSceneLayerRecursively();
        if (!wasSepia) return;
        InitMaterials();
        // No crossfade follows here, so the shared sepia goes from 1 to its final value at once.
        sepiaMaterial?.Set("_Saturate", game.Activator.Saturate);
    }

    private void CompleteAnimation()
    {
        if (crossfadeMaterial is { } own)
        {
            // Its own material keeps the other pieces sepia while this one gains colour. At the
            // end it changes to the shared colour material.
            sprite.Material = own;
            Tweens.Value(SceneObject, game.Activator.Saturate, 1f, CompleteSeconds, share => own.Set("_Saturate", share)).OnDone(() => sprite.Material = colorMaterial);
            Tweens.Value(SceneObject, 1f, Flash, FlashSeconds, light => own.Set("_Intensity", light))
                .OnDone(() => Tweens.Value(SceneObject, Flash, 1f, CompleteSeconds - FlashSeconds, light => own.Set("_Intensity", light)).Ease(Easing.OutExpo));
        }
        Tweens.Alpha(frameSprite!, 0, CompleteSeconds).OnDone(() => frameSprite!.SceneObject.Active = false);
    }

    protected override void WhenDestroyed()
    {
        OnClick = OnDragStart = OnCompleted = null;
        // Stopped with the piece, since their callbacks reach into its sprites and state.
        StopTween(ref spriteAplhaTweenId, false);
        StopTween(ref moveTweenId, false);
        ClearMaterials();
        crossfadeMaterial = null;
        base.WhenDestroyed();
    }
}
