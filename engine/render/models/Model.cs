namespace Engine;

/// <summary>A thing that can be drawn: parts, named points and colours. Its meshes are built when somebody needs them.</summary>
public sealed class Model
{
    /// <summary>The most colours that one model can have.</summary>
    public const int MostSlots = 64;

    // shares of its size, about a pixel where these meshes are drawn
    const float CoarseGrain = 1 / 300f, LeastGrain = 1 / 40f;

    readonly ModelAssembly assembly;
    readonly IReadOnlyDictionary<string, Dictionary<string, PaletteColour>> sharedSkins;
    readonly Dictionary<(int Part, string State, MeshDetail Detail), MeshData> meshes = [];

    readonly Dictionary<(string Skin, Look Look), Palette> palettes;

    internal Model(ModelAssembly assembly, IReadOnlyDictionary<string, Dictionary<string, PaletteColour>> sharedSkins, Dictionary<(string Skin, Look Look), Palette> palettes)
    {
        (this.assembly, this.sharedSkins, this.palettes) = (assembly, sharedSkins, palettes);
        Bounds = GetMesh().Bounds;
    }

    /// <summary>The first is the body; every part comes after the one that it hangs on.</summary>
    public IReadOnlyList<ModelPart> Parts => assembly.Parts;

    public IReadOnlyList<ModelPoint> Points => assembly.Points;

    /// <summary>Names of the colours, in the order of the meshes' slot numbers.</summary>
    public IReadOnlyList<string> Slots => assembly.Slots;

    /// <summary>The colours that it has without a skin.</summary>
    public IReadOnlyList<PaletteColour> Colours => assembly.Colours;

    public IReadOnlyCollection<string> Skins => assembly.Skins.Keys;

    /// <summary>Every state that one of its "when" or "unless" lines names.</summary>
    public IEnumerable<string> States => assembly.States;

    public Box3 Bounds { get; }

    /// <summary>All parts in their resting places as one mesh.</summary>
    /// <param name="state">The state whose "when" lines are shown, such as "broken".</param>
    public MeshData GetMesh(string state = "") => GetPartMesh(-1, state);

    /// <summary>One part in its own coordinates.</summary>
    public MeshData GetPartMesh(int part, string state = "", MeshDetail detail = MeshDetail.Full)
    {
        lock (meshes)
        {
            if (!meshes.TryGetValue((part, state, detail), out var mesh))
                meshes[(part, state, detail)] = mesh = assembly.Build(part, state,
                    detail == MeshDetail.Full ? 0 : GetPartMesh(part, state).Bounds.Size.Length() * (detail == MeshDetail.Coarse ? CoarseGrain : LeastGrain));
            return mesh;
        }
    }

    /// <summary>One part, or all of them (-1), for whatever size it has in the picture.</summary>
    public MeshLevels GetLevels(int part = -1, string state = "") =>
        new(GetPartMesh(part, state), GetPartMesh(part, state, MeshDetail.Coarse), GetPartMesh(part, state, MeshDetail.Least));

    public ModelPoint? FindPoint(string name)
    {
        foreach (var point in Points)
            if (point.Name == name)
                return point;
        return null;
    }

    /// <summary>The names of all its ways.</summary>
    public IEnumerable<string> Ways => assembly.Ways.Keys;

    /// <summary>A way that one of its strips lies on, as a soft curve in the model's own coordinates.</summary>
    public Path3 GetWay(string name) =>
        new([.. assembly.Ways[name].Chunk(2).Select(static point => new Vector3(point[0], 0, point[1]))], PathType.CatmullRom);

    /// <summary>The hills of such a list of numbers, to ask how high they are.</summary>
    public HillsShape GetHills(string name) => new(assembly.Ways[name], 1);

    public int FindPart(string name)
    {
        for (var index = 0; index < Parts.Count; index++)
            if (Parts[index].Name == name)
                return index;
        return -1;
    }

    /// <summary>The colours under a skin, or under several with commas between them; an unknown one changes nothing.</summary>
    public PaletteColour[] GetColours(string skin = "")
    {
        PaletteColour[] colours = [.. Colours];
        foreach (var one in skin.Split(','))
        {
            Change(sharedSkins.GetValueOrDefault(one));
            Change(assembly.Skins.GetValueOrDefault(one));
        }
        return colours;

        void Change(Dictionary<string, PaletteColour>? changes)
        {
            for (var slot = 0; slot < colours.Length && changes is not null; slot++)
                if (changes.TryGetValue(Slots[slot], out var colour))
                    colours[slot] = colour;
        }
    }

    /// <summary>The colours under a skin and a look, as they are drawn.</summary>
    public Palette GetPalette(string skin = "", Look look = Look.Normal)
    {
        lock (palettes)
        {
            if (palettes.TryGetValue((skin, look), out var palette))
                return palette;
            var colours = GetColours(skin);
            look.Apply(colours);
            return palettes[(skin, look)] = new Palette(colours);
        }
    }

    /// <summary>From a part's own coordinates to the model's, all parts at rest.</summary>
    public Matrix4x4 GetPlace(int part)
    {
        var place = Matrix4x4.Identity;
        for (; part > 0; part = Parts[part].Parent)
            place *= Parts[part].Place;
        return place;
    }
}
