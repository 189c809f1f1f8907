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
        var paletteCount = ModelPalette.Count;
        var hasTexture = TextureId != 0;
        if (hasTexture && uploadedRows == paletteCount)
            return;

        if (!hasTexture || paletteCount > rowCapacity)
            CreateTexture(paletteCount);
        Gl.BindTexture(Gl.Texture2D, TextureId);
        for (; uploadedRows < paletteCount; uploadedRows++)
            UploadRow(uploadedRows, ModelPalette.GetByRow(uploadedRows).Colours);
    }

    /// <summary>Replaces the texture by an empty one with space for a number of palettes. All palettes must then be uploaded again.</summary>
    void CreateTexture(int paletteCount)
    {
        while (rowCapacity < paletteCount)
            rowCapacity *= 2;
        GlObjects.Delete(TextureId, framebuffer: 0);
        TextureId = GlObjects.CreateTexture(Model.MaxColours, rowCapacity, Gl.Srgb8Alpha8, Gl.Rgba, Gl.UnsignedByte, Gl.Nearest);
        uploadedRows = 0;
    }

    void UploadRow(int rowIndex, PaletteColour[] colours)
    {
        for (var index = 0; index < colours.Length; index++)
        {
            var (colour, finish) = colours[index];
            var pixel = row.AsSpan(index * 4, 4);
            pixel[0] = ToByte(colour.R);
            pixel[1] = ToByte(colour.G);
            pixel[2] = ToByte(colour.B);
            // the alpha value doesn't stand for transparency, but for the finish
            pixel[3] = (byte)((int)finish * SceneShaders.AlphaStepBetweenSurfaceFinishes);
        }

        fixed (byte* start = row)
            Gl.TextureSubImage(Gl.Texture2D, 0, 0, rowIndex, Model.MaxColours, 1, Gl.Rgba, Gl.UnsignedByte, start);
    }

    static byte ToByte(float colourComponent) => (byte)(Math.Clamp(colourComponent, 0, 1) * 255 + 0.5f);
}
