namespace Engine.Platform;

/// <summary>A texture with the colours of all palettes, one palette per row. The alpha channel stores the <see cref="Finish"/> of each colour, such
/// as matt or shiny.</summary>
sealed unsafe class PaletteTexture
{
    readonly byte[] row = new byte[Model.MaxColours * 4];
    int rows = 256, filled;

    public int Id { get; private set; }

    /// <summary>Uploads the palettes that are new since the last call.</summary>
    public void Update()
    {
        var count = Palette.Count;
        if (filled == count && Id != 0)
            return;
        if (Id == 0 || count > rows)
            Renew(count);
        Gl.BindTexture(Gl.Texture2D, Id);
        for (; filled < count; filled++)
            Upload(Palette.At(filled).Colours);
    }

    void Renew(int count)
    {
        while (rows < count)
            rows *= 2;
        GlObjects.Delete(Id, 0);
        Id = GlObjects.CreateTexture(Model.MaxColours, rows, Gl.Srgb8Alpha8, Gl.Rgba, Gl.UnsignedByte, Gl.Nearest);
        filled = 0;
    }

    void Upload(PaletteColour[] colours)
    {
        for (var slot = 0; slot < colours.Length; slot++)
        {
            var (colour, finish) = colours[slot];
            row[slot * 4] = Byte(colour.R);
            row[slot * 4 + 1] = Byte(colour.G);
            row[slot * 4 + 2] = Byte(colour.B);
            row[slot * 4 + 3] = (byte)((int)finish * StageShaders.FinishStep);
        }
        fixed (byte* start = row)
            Gl.TextureSubImage(Gl.Texture2D, 0, 0, filled, Model.MaxColours, 1, Gl.Rgba, Gl.UnsignedByte, start);
    }

    static byte Byte(float colourComponent) => (byte)(Math.Clamp(colourComponent, 0, 1) * 255 + 0.5f);
}
