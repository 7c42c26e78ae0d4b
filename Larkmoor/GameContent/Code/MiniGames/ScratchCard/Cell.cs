/*
 * Lets the player rub foil off one field by lowering the alpha of a mask of 128 by 64 pixels. A
 * press raises OnScratchStart, and ScratchCardGame answers by setting the item and calling
 * StartScratch if this field may be scratched. Drags then stamp the window's brush into the mask,
 * and the release raises OnScratchFinish, on which the game calls Open. Open is final: later
 * presses and calls are ignored.
 */
using Larkmoor.Economy;
using Larkmoor.Models;

namespace Larkmoor.MiniGames.ScratchCard;

/// <summary>A field of foil. It comes off under the pointer, and the field opens when that is lifted.</summary>
public sealed class Cell : MonoBehaviourEx, IPressed, IDragged, IPressLost
{
    public enum StateType { Closed = 0, Scratch = 1, Open = 2 }

    private const int MaskWidth = 128, MaskHeight = 64;
    private const float OpenSeconds = 0.4f, RaspSeconds = 0.11f;

    public event Action<Cell>? OnScratchStart, OnScratchFinish, OnOpen;

    public ItemsListTemplate? prize;
    public UISprite? ground, Cap;

    /// <summary>Shows the foil where it is left.</summary>
    public UIPanel? mask;
    public ParticleSystem? moveParticles, splashParticles;

    private ScratchCardView view = null!;
    private Texture maskTexture = null!;
    /// <summary>
    /// In pixels of the mask; the next stroke starts here.
    /// </summary>
    private Vector2 prevTextureMousePosition;
    /// <summary>
    /// dustRate is the particle system's own rate, kept as the base for scaling. cleanPixels sums
    /// the foil taken, where 1 is one full pixel.
    /// </summary>
    private float dustRate, cleanPixels, nextRasp;

    public InventoryModel.Item? Item { get; private set; }
    public bool IsSelected { get; private set; }
    public StateType State { get; private set; }

    public void Init(ScratchCardView window, string cap)
    {
        view = window;
        Cap!.SpriteName = cap;
        maskTexture = new Texture(MaskWidth, MaskHeight, PixelFormat.Alpha8);
        maskTexture.Raw.Fill(255);
        maskTexture.Apply();
        mask!.ClipTexture = maskTexture;
        prize!.SceneObject.Active = false;
        dustRate = moveParticles!.RateOverDistance;
    }

    public void SetItem(InventoryModel.Item item)
    {
        Item = item;
        prize!.Init(null, item.Model ?? CurrentGameState.Instance.GetModel<ItemModel>(item.ItemName), item.Count, false, view, null, true, false, false);
    }

    public void StartScratch() => State = StateType.Scratch;

    public void OnPress(bool pressed)
    {
        if (State == StateType.Open) return;
        if (!pressed)
        {
            moveParticles!.Stop();
            Guard.Each(OnScratchFinish, this);
            return;
        }
        Guard.Each(OnScratchStart, this);
        prevTextureMousePosition = Pointer;
        // The event above may have changed State. If the game refused the field, because another
        // is being scratched, it is still Closed and no foil comes off.
        if (State != StateType.Scratch) return;
        ClearMaskPoint(prevTextureMousePosition);
        maskTexture.Apply();
        UpdateParticles(1);
        moveParticles!.Play();
    }

    /// <summary>Opens what was being scratched, since the release will never come.</summary>
    public void OnPressLost() => OnPress(false);

    public void OnDrag(Vector2 delta)
    {
        if (State == StateType.Scratch) ClearMask();
    }

    /// <summary>Where the pointer is on the mask, in its pixels.</summary>
    private Vector2 Pointer
    {
        get
        {
            // The local pointer is measured from the field's centre, so half is added: the centre
            // becomes (64, 32). Outside the field it is held at the edge.
            var at = LocalPointer / mask!.ClipSize + new Vector2(0.5f);
            return Vector2.Clamp(at, Vector2.Zero, Vector2.One) * new Vector2(MaskWidth, MaskHeight);
        }
    }

    private Vector2 LocalPointer => Transform.PointToLocal(SceneLayer!.mainCamera!.ScreenToWorld(InputHelper.Position)).ToVector2();

    /// <summary>A stroke without gaps from where the pointer was.</summary>
    private void ClearMask()
    {
        var (to, from) = (Pointer, prevTextureMousePosition);
        var length = Vector2.Distance(from, to);
        var stamps = Math.Max(1, (int)MathF.Round(length));
        // Stamps run from the new point back towards the old one, about a pixel apart. A move of
        // 10 pixels makes 10 stamps and stops one step short of the old point, which was stamped
        // before. Without movement there is still one.
        for (var i = 0; i < stamps; i++) ClearMaskPoint(Vector2.Lerp(to, from, (float)i / stamps));
        maskTexture.Apply();
        prevTextureMousePosition = to;
        var radius = view.Brush.Width / 2f;
        // Foil taken, divided by the area the brush swept: a band plus a circle. With a brush 16
        // wide and a move of 10, that is 160 + 201 = 361, so 180 pixels of foil give about half
        // the dust, and bare ground gives none.
        UpdateParticles(cleanPixels / (length * 2 * radius + MathF.PI * radius * radius));
        if (cleanPixels > 1 && Clock.RealTime >= nextRasp)
        {
            nextRasp = Clock.RealTime + RaspSeconds;
            InstancesManager.AudioManager?.PlaySoundInGroup("Effects", "Scratch");
        }
        cleanPixels = 0;
    }

    private void ClearMaskPoint(Vector2 at)
    {
        var brush = view.Brush;
        // Pointer heights grow upwards and mask rows downwards, hence the subtraction.
        var (left, top) = ((int)MathF.Round(at.X) - brush.Width / 2, MaskHeight - (int)MathF.Round(at.Y) - brush.Height / 2);
        var foil = maskTexture.Raw;
        var soft = brush.Raw;
        // Bytes in one pixel of the brush. The last of them is read as its alpha.
        var pixel = soft.Length / (brush.Width * brush.Height);
        // Starts and limits cut the brush off at the mask's borders: with top at -8, the first 8
        // rows of the brush are skipped.
        for (var y = Math.Max(0, -top); y < brush.Height && top + y < MaskHeight; y++)
            for (var x = Math.Max(0, -left); x < brush.Width && left + x < MaskWidth; x++)
            {
                ref var alpha = ref foil[(top + y) * MaskWidth + left + x];
                // No more is taken than is there, so the byte cannot wrap below zero: 100 under a
                // brush of 180 loses 100.
                var taken = Math.Min(alpha, soft[(y * brush.Width + x + 1) * pixel - 1]);
                alpha -= taken;
                cleanPixels += taken / 255f;
            }
    }

    private void UpdateParticles(float intensity)
    {
        moveParticles!.RateOverDistance = dustRate * intensity;
        var half = mask!.ClipSize / 2;
        moveParticles.Transform.LocalPosition = new Vector3(Vector2.Clamp(LocalPointer, -half, half), moveParticles.Transform.LocalPosition.Z);
    }

    public void OpenDelayed(float delay) => Tweens.AfterSeconds(SceneObject, delay, Open);

    public void Open()
    {
        if (State == StateType.Open) return;
        // Set before the event, so that ShowClosedCards no longer counts this field among the
        // closed ones.
        State = StateType.Open;
        if (view.GetOpenMask() is { } hole)
            for (var y = 0; y < MaskHeight; y++)
                for (var x = 0; x < MaskWidth; x++)
                    if (hole.GetPixel(x * hole.Width / MaskWidth, y * hole.Height / MaskHeight).A is var left && left < maskTexture.GetPixel(x, y).A) maskTexture.SetPixel(x, y, Color.White.WithAlpha(left));
        maskTexture.Apply();
        mask!.Alpha = 0;
        Tweens.Alpha(mask, 1, OpenSeconds);
        splashParticles!.Play();
        Guard.Each(OnOpen, this);
    }

    public void Select()
    {
        if (IsSelected) return;
        IsSelected = true;
        ground!.SpriteName = "ltr_scratch_bg2";
        ground.MakePixelPerfect();
    }

    protected override void WhenDestroyed()
    {
        maskTexture?.DestroyLater();
        base.WhenDestroyed();
    }
}
