namespace Engine.Platform;

/// <summary>A texture with the colours of all palettes, one palette per row. The alpha channel stores the <see cref="SurfaceFinish"/> of each colour, such
/// as matt or shiny.</summary>
sealed unsafe class PaletteTexture
{
    /// <summary>The pixels of the row that is being uploaded.</summary>
    readonly byte[] rowPixels = new byte[Model.MaxColours * 4];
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
        {
            CreateTexture(paletteCount);
            uploadedRows = 0;
        }

        Gl.BindTexture(Gl.Texture2D, TextureId);
        for (; uploadedRows < paletteCount; uploadedRows++)
            UploadRow(uploadedRows, ModelPalette.GetByRow(uploadedRows).Colours);
    }

    /// <summary>Replaces the texture by an empty one with space for a number of palettes.</summary>
    void CreateTexture(int paletteCount)
    {
        while (rowCapacity < paletteCount)
            rowCapacity *= 2;
        GlObjects.Delete(TextureId, framebuffer: 0);
        TextureId = GlObjects.CreateTexture(Model.MaxColours, rowCapacity, Gl.Srgb8Alpha8, Gl.Rgba, Gl.UnsignedByte, Gl.Nearest);
    }

    void UploadRow(int rowIndex, PaletteColour[] colours)
    {
        for (var index = 0; index < colours.Length; index++)
        {
            var (colour, finish) = colours[index];
            var pixel = rowPixels.AsSpan(index * 4, 4);
            pixel[0] = ToByte(colour.R);
            pixel[1] = ToByte(colour.G);
            pixel[2] = ToByte(colour.B);
            // the alpha value doesn't stand for transparency, but for the finish
            pixel[3] = (byte)((int)finish * SceneShaders.AlphaStepBetweenSurfaceFinishes);
        }

        fixed (byte* start = rowPixels)
            GlObjects.UpdateTexture(x: 0, y: rowIndex, width: Model.MaxColours, height: 1, Gl.Rgba, start);
    }

    static byte ToByte(float colourComponent) => (byte)(Math.Clamp(colourComponent, 0, 1) * 255 + 0.5f);
}
