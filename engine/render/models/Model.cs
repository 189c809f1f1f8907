namespace Engine;

/// <summary>A 3D model with parts, named points and colours. Its meshes are built when they are first needed.</summary>
public sealed class Model
{
    /// <summary>The most colours that one model can have.</summary>
    public const int MaxColours = 64;

    /// <summary>Stands for all parts together, where the index of a part is expected.</summary>
    public const int AllParts = -1;

    // how far simplified meshes may differ from the exact shape, as a fraction of the mesh's size: about a pixel at the distance where they are used
    const float CoarseTolerance = 1 / 300f, LowestTolerance = 1 / 40f;

    readonly ModelBuilder builder;
    readonly IReadOnlyDictionary<string, Dictionary<string, PaletteColour>> sharedSkins;
    readonly Dictionary<(int Part, string State, MeshDetail Detail), MeshData> meshes = [];
    readonly Dictionary<(string Skin, ModelLook Look), ModelPalette> palettes;

    internal Model(ModelBuilder builder, IReadOnlyDictionary<string, Dictionary<string, PaletteColour>> sharedSkins,
        Dictionary<(string Skin, ModelLook Look), ModelPalette> palettes)
    {
        this.builder = builder;
        this.sharedSkins = sharedSkins;
        this.palettes = palettes;
        Bounds = GetMesh().Bounds;
    }

    /// <summary>The parts of the model. The first one is the body, and each part comes after its parent.</summary>
    public IReadOnlyList<ModelPart> Parts => builder.Parts;

    public IReadOnlyList<ModelAttachmentPoint> Points => builder.Points;

    /// <summary>The names of the colours. A vertex refers to them by their index.</summary>
    public IReadOnlyList<string> ColourNames => builder.ColourNames;

    /// <summary>The colours of the model without a skin.</summary>
    public IReadOnlyList<PaletteColour> Colours => builder.Colours;

    public IReadOnlyCollection<string> SkinNames => builder.Skins.Keys;

    /// <summary>All states that occur in the options "when" and "unless" in the model's file.</summary>
    public IEnumerable<string> States => builder.States;

    public Box3 Bounds { get; }

    /// <summary>Returns one mesh of all parts in their original places.</summary>
    /// <param name="state">The state to show, such as "broken".</param>
    public MeshData GetMesh(string state = "") => GetPartMesh(AllParts, state);

    /// <summary>Returns the mesh of one part in its own coordinates. For <see cref="AllParts"/>, returns one mesh of the whole model.</summary>
    public MeshData GetPartMesh(int part, string state = "", MeshDetail detail = MeshDetail.Full)
    {
        lock (meshes)
        {
            if (meshes.TryGetValue((part, state, detail), out var knownMesh))
                return knownMesh;

            var mesh = builder.Build(part, state, GetTolerance(part, state, detail));
            meshes[(part, state, detail)] = mesh;
            return mesh;
        }
    }

    /// <summary>Returns how far the mesh of a part may differ from the exact shape in a level of detail, in metres.</summary>
    float GetTolerance(int part, string state, MeshDetail detail)
    {
        if (detail == MeshDetail.Full)
            return 0;

        var meshSize = GetPartMesh(part, state).Bounds.Size.Length();
        return meshSize * (detail == MeshDetail.Coarse ? CoarseTolerance : LowestTolerance);
    }

    /// <summary>Returns the meshes of one part, or of <see cref="AllParts"/>, in all levels of detail.</summary>
    public MeshDetailLevels GetDetailLevels(int part = AllParts, string state = "") =>
        new(GetPartMesh(part, state), GetPartMesh(part, state, MeshDetail.Coarse), GetPartMesh(part, state, MeshDetail.Lowest));

    public ModelAttachmentPoint? FindPoint(string name)
    {
        foreach (var point in Points)
            if (point.Name == name)
                return point;
        return null;
    }

    /// <summary>The names of all "way" lines in the model's file. Such a line describes the course of a road, for example, or the positions and sizes of
    /// hills.</summary>
    public IEnumerable<string> PathNames => builder.WayNumbers.Keys;

    /// <summary>Returns a named path of the model, such as the course of a road, as a smooth curve in the model's coordinates.</summary>
    public Path3D GetPath(string name)
    {
        // two numbers for each point: x and z
        var pointsOnGround = builder.WayNumbers[name].Chunk(2);
        return new([.. pointsOnGround.Select(static point => new Vector3(point[0], 0, point[1]))], PathType.CatmullRom);
    }

    /// <summary>Returns hills of the model, so that the caller can look up the height of the land. The model's file lists their positions and sizes in the
    /// "way" line with this name.</summary>
    public HillsShape GetHills(string name) => new(builder.WayNumbers[name], gridStep: 1);

    public int FindPartIndex(string name)
    {
        for (var index = 0; index < Parts.Count; index++)
            if (Parts[index].Name == name)
                return index;
        return -1;
    }

    /// <summary>Returns the model's colours after applying a skin, or several skins separated by commas. Unknown skins are ignored.</summary>
    public PaletteColour[] GetColours(string skin = "")
    {
        PaletteColour[] colours = [.. Colours];
        foreach (var skinName in skin.Split(','))
        {
            // a skin can be defined for all models and for this one; this model's own colours replace the others
            ApplySkin(sharedSkins.GetValueOrDefault(skinName), colours);
            ApplySkin(builder.Skins.GetValueOrDefault(skinName), colours);
        }

        return colours;
    }

    /// <summary>Replaces those of the model's colours for which a skin has a value.</summary>
    void ApplySkin(Dictionary<string, PaletteColour>? skinColours, PaletteColour[] colours)
    {
        if (skinColours is null)
            return;

        for (var index = 0; index < colours.Length; index++)
            if (skinColours.TryGetValue(ColourNames[index], out var skinColour))
                colours[index] = skinColour;
    }

    /// <summary>Returns the colours in which the model is drawn with a certain skin and look.</summary>
    public ModelPalette GetPalette(string skin = "", ModelLook look = ModelLook.Normal)
    {
        lock (palettes)
        {
            if (palettes.TryGetValue((skin, look), out var knownPalette))
                return knownPalette;

            var colours = GetColours(skin);
            look.RecolourPalette(colours);
            var palette = new ModelPalette(colours);
            palettes[(skin, look)] = palette;
            return palette;
        }
    }

    /// <summary>Returns the matrix that converts a part's own coordinates to those of the model, with all parts in their original places.</summary>
    public Matrix4x4 GetPartMatrix(int part) => builder.GetPartMatrix(part);
}
