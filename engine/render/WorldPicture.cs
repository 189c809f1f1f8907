namespace Engine;

/// <summary>Shows a still picture of the 3D world in the <see cref="TextureImage"/> of the same object. The picture is taken when the world is drawn next.
/// </summary>
public sealed class WorldPicture : Component
{
    ITexture? texture;

    protected internal override void OnCreated() => World.Cameras.Add(this);

    protected internal override void OnDestroyed()
    {
        texture?.Dispose();
        texture = null;
    }

    internal void Take(IDevice device, in CameraView view, int layerMask)
    {
        if (IsDestroyed)
            return;

        texture = device.CreateTexture(device.Width, device.Height);
        device.Draw(World.RenderScene, view, texture, layerMask);
        Object.Get<TextureImage>()?.Texture = texture;
    }
}
