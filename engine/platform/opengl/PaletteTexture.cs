namespace Engine.Platform;

/// <summary>A texture with the colours of all palettes, one palette per row. The alpha channel stores the <see cref="SurfaceFinish"/> of each colour, such
/// as matt or shiny.</summary>
sealed unsafe class PaletteTexture
{
    readonly byte[] row = new byte[Model.MaxColours * 4];
    int rowCapacity = 256, uploadedRows;

    public int TextureId { get; private set; }

    /// <summary>Uploads the palettes that are new since the last call.</summary>
    public void UploadNewPalettes()
    {
        var count = ModelPalette.Count;
        if (uploadedRows == count && TextureId != 0)
            return;

        if (TextureId == 0 || count > rowCapacity)
            CreateTexture(count);
        Gl.BindTexture(Gl.Texture2D, TextureId);
        for (; uploadedRows < count; uploadedRows++)
            UploadRow(ModelPalette.GetByRow(uploadedRows).Colours);
    }

    void CreateTexture(int count)
    {
        while (rowCapacity < count)
            rowCapacity *= 2;
        GlObjects.Delete(TextureId, 0);
        TextureId = GlObjects.CreateTexture(Model.MaxColours, rowCapacity, Gl.Srgb8Alpha8, Gl.Rgba, Gl.UnsignedByte, Gl.Nearest);
        uploadedRows = 0;
    }

    void UploadRow(PaletteColour[] colours)
    {
        for (var slot = 0; slot < colours.Length; slot++)
        {
            var (colour, finish) = colours[slot];
            row[slot * 4] = ToByte(colour.R);
            row[slot * 4 + 1] = ToByte(colour.G);
            row[slot * 4 + 2] = ToByte(colour.B);
            row[slot * 4 + 3] = (byte)((int)finish * SceneShaders.AlphaStepBetweenSurfaceFinishes);
        }

        fixed (byte* start = row)
            Gl.TextureSubImage(Gl.Texture2D, 0, 0, uploadedRows, Model.MaxColours, 1, Gl.Rgba, Gl.UnsignedByte, start);
    }

    static byte ToByte(float colourComponent) => (byte)(Math.Clamp(colourComponent, 0, 1) * 255 + 0.5f);
}
