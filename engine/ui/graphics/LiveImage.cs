namespace Engine;

/// <summary>A texture that somebody else draws, such as a 3D model in a card. It is put on screen as it stands in each frame.</summary>
public sealed class LiveImage : Graphic
{
    ITexture? texture;

    public ITexture? Texture
    {
        get => texture;
        set => Set(ref texture, value);
    }

    public override void Paint(IPainter painter, Box2 area) { }
}
