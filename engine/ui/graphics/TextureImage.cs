namespace Engine;

/// <summary>A graphic that shows a texture which other code draws, such as a 3D model in a card. Changes of the texture are visible in the next
/// frame.</summary>
public sealed class TextureImage : Graphic
{
    ITexture? texture;

    public ITexture? Texture
    {
        get => texture;
        set => SetAndRedraw(ref texture, value);
    }

    /// <summary>Paints nothing, because the <see cref="UiRenderer"/> draws the texture itself.</summary>
    public override void Paint(IPainter painter, Box2 area) { }
}
