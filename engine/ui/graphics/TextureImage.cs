namespace Engine;

/// <summary>A graphic that shows a texture drawn by other code, such as a 3D model in a card. Each frame shows its current content.</summary>
public sealed class TextureImage : Graphic
{
    ITexture? texture;

    public ITexture? Texture
    {
        get => texture;
        set => SetAndRedraw(ref texture, value);
    }

    public override void Paint(IPainter painter, Box2 area) { }
}
