namespace Larkmoor.Frame;

/// <summary>Fills widgets with pictures that are loaded by address.</summary>
public static class BundleHelper
{
    /// <summary>One load. Whoever asked for it releases it when the picture is not shown any more.</summary>
    public sealed class LoadMaterialForSpriteHandle
    {
        public readonly PictureWidget texture;
        public readonly AssetLoad<Material> handle;

        /// <summary>Raised when the load has ended, well or not.</summary>
        public event Action<LoadMaterialForSpriteHandle>? OnLoaded;

        internal LoadMaterialForSpriteHandle(PictureWidget texture, string bundleName)
        {
            (this.texture, handle) = (texture, Assets.FromAddress<Material>(bundleName));
            handle.Completed += Show;
        }

        public void Release()
        {
            OnLoaded = null;
            handle.Release();
        }

        private void Show(AssetLoad<Material> load)
        {
            if (!texture.Exists)
            {
                Release();
                return;
            }
            if (load.Result is { } material)
            {
                texture.Material = material;
                texture.SceneObject.Active = true;
            }
            OnLoaded?.Invoke(this);
        }
    }

    /// <summary>Hides the widget until its picture is there; without a picture it stays hidden.</summary>
    public static LoadMaterialForSpriteHandle LoadSpriteFromBundle(
        PictureWidget texture, string bundleName, Action<LoadMaterialForSpriteHandle>? onLoaded = null)
    {
        texture.SceneObject.Active = false;
        var load = new LoadMaterialForSpriteHandle(texture, bundleName);
        load.OnLoaded += onLoaded;
        return load;
    }
}
