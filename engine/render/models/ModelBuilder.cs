namespace Engine;

/// <summary>Builds a model from the lines of its file. The constructor finds its parts, points and colours. Each mesh is built later, when it is
/// needed.</summary>
sealed class ModelBuilder
{
    const int MaxUseDepth = 8;
    const string ApartStatePrefix = "apart";

    readonly List<PlacedShape> pieces = [];
    readonly Dictionary<string, ModelJoint> joints = [];
    readonly Func<string, ModelSource?> findParsedModel;
    readonly IReadOnlyDictionary<string, PaletteColour> sharedColours;
    readonly Dictionary<string, PaletteColour> ownColours;

    public string ModelName { get; }
    public List<ModelPart> Parts { get; } = [new("", -1, Matrix4x4.Identity)];
    public List<ModelAttachmentPoint> Points { get; } = [];
    public Dictionary<string, float[]> GroundShapeParameters { get; } = [];
    public List<string> ColourNames { get; } = [];
    public List<PaletteColour> Colours { get; } = [];
    public Dictionary<string, Dictionary<string, PaletteColour>> Skins { get; } = [];

    public IEnumerable<string> States =>
        pieces.Select(static piece => $"{piece.When},{piece.Unless}")
            .Concat(joints.Values.SelectMany(static joint => joint.MovementsByModelState).Select(static pose => pose.States))
            .SelectMany(static states => states.Split(',', StringSplitOptions.RemoveEmptyEntries)).Distinct();

    public ModelBuilder(ModelSource parsedModel, Func<string, ModelSource?> findParsedModel, IReadOnlyDictionary<string, PaletteColour> sharedColours)
    {
        ModelName = parsedModel.Name;
        this.findParsedModel = findParsedModel;
        this.sharedColours = sharedColours;
        ownColours = ReadColours(parsedModel);
        foreach (var line in parsedModel.Lines)
            if (line.Kind == "skin")
                Skins[line.Name] = ReadColours(line);
        AddLines(parsedModel.Lines, new InheritedSettings(Matrix4x4.Identity, null, 0, 0, default, -1, "", "", ownColours, null, 0));
        if (pieces.Count == 0)
            throw new ModelException($"{parsedModel.Location}: the model has no shapes");
    }

    /// <summary>Builds the mesh of one part. If <paramref name="part"/> is -1, builds one mesh of all parts.</summary>
    /// <param name="tolerance">How many metres the mesh may differ from the exact shapes. 0 keeps all details; models that are far away need fewer.</param>
    public MeshData Build(int part, string state, float tolerance)
    {
        // the whole model (-1) and its body (0) stay upright, but any other part can turn upside down, so that its underside becomes visible
        var mesh = new MeshBuilder { SimplificationToleranceMetres = tolerance, CanOmitUndersides = part <= 0 };
        var looseness = GetLooseness(state);
        for (var index = 0; index < pieces.Count; index++)
        {
            var piece = pieces[index];
            if (part >= 0 && piece.PartIndex != part || piece.When.Length > 0 && !ContainsState(piece.When, state) || ContainsState(piece.Unless, state))
                continue;
            mesh.ColourIndex = piece.ColourIndex;
            mesh.WindSwayCentimetres = piece.Sway;
            mesh.WalkSwingStrength = piece.Swing.Strength;
            mesh.SwingPivotHeightIn2CmSteps = piece.Swing.PivotHeightIn2CmSteps;
            var place = piece.Joint is { } joint ? piece.Matrix * joint.GetMatrixToParentPart(state) : piece.Matrix;
            if (part < 0)
                place *= GetPartMatrix(piece.PartIndex);
            try
            {
                mesh.ShapeToMesh = looseness == 0 ? place : Displace(piece, place, index, looseness);
                ModelShapeFactory.AddShape(mesh, piece.Line, piece.Bevel);
                mesh.EndShape();
            }
            catch (ModelException fault) when (!fault.Message.StartsWith(piece.Line.Location, StringComparison.Ordinal))
            {
                throw piece.Line.CreateException(fault.Message);
            }
        }

        return mesh.Build();
    }

    /// <summary>Returns true if a list such as "broken,dirty" contains a state.</summary>
    internal static bool ContainsState(string commaSeparatedStates, string state) =>
        commaSeparatedStates.Length > 0 && commaSeparatedStates.Split(',').Contains(state);

    /// <summary>Returns how far apart the pieces of the model are: 1 in the state "broken", a hundredth of the number in states such as "apart250", otherwise
    /// 0. A model that has special shapes for "broken" also returns 0 in that state.</summary>
    float GetLooseness(string state) =>
        state == "broken" ? pieces.Any(piece => ContainsState(piece.When, state) || ContainsState(piece.Unless, state)) ? 0 : 1
        : state.StartsWith(ApartStatePrefix, StringComparison.Ordinal)
        ? int.Parse(state.AsSpan(ApartStatePrefix.Length), CultureInfo.InvariantCulture) / 100f : 0;

    /// <summary>Returns the new place of a piece in a model that has fallen apart. The first piece stays where it is. The others are tilted and moved in
    /// proportion to <paramref name="looseness"/>.</summary>
    static Matrix4x4 Displace(in PlacedShape piece, in Matrix4x4 place, int index, float looseness)
    {
        if (index == 0)
            return place;

        float Hash(int salt) => MathF.Sin(index * 12.9898f + salt * 78.233f) * 43758.547f % 1;

        var alone = new MeshBuilder();
        ModelShapeFactory.AddShape(alone, piece.Line, piece.Bevel);
        var bounds = alone.Build().Bounds;
        var middle = bounds.Centre;
        var size = bounds.Size;
        var scale = new Vector3(place.M11, place.M12, place.M13).Length();
        var turn = new Vector3(Hash(1), Hash(2), Hash(3)) * 16 * looseness;
        var shift = new Vector3(Hash(4), -MathF.Abs(Hash(5)), MathF.Abs(Hash(6))) * MathF.Min(0.05f, size.Length() * scale * 0.2f) * looseness;

        // a thin piece moves and turns only within its own plane, because it would sink into the surface below it if it were tilted
        if (piece.Line.Kind is "slab" or "box" && FindThinSide(size) is { } thin)
            (turn, shift) = (turn * thin, Vector3.TransformNormal(shift * (Vector3.One - thin), place) / scale);
        return Matrix4x4.CreateTranslation(-middle) * Matrix4x4.CreateFromQuaternion(Maths.AnglesToRotation(turn)) * Matrix4x4.CreateTranslation(middle)
            * place * Matrix4x4.CreateTranslation(shift);
    }

    static Vector3? FindThinSide(Vector3 size) =>
        size.X * 4 < MathF.Min(size.Y, size.Z) ? Vector3.UnitX
        : size.Y * 4 < MathF.Min(size.X, size.Z) ? Vector3.UnitY
        : size.Z * 4 < MathF.Min(size.X, size.Y) ? Vector3.UnitZ : null;

    Matrix4x4 GetPartMatrix(int part)
    {
        var matrix = Matrix4x4.Identity;
        for (; part > 0; part = Parts[part].ParentIndex)
            matrix *= Parts[part].ToParent;
        return matrix;
    }

    void AddLines(List<ModelFileLine> lines, in InheritedSettings above)
    {
        var setting = above;
        foreach (var line in lines)
        {
            switch (line.Kind)
            {
                case "colours" or "skin":
                    continue;
                case "way":
                    GroundShapeParameters[line.Name] = line.Numbers;
                    continue;
                case "bevel":
                    setting = setting with { Bevel = line.Numbers is [var bevel, ..] ? bevel : throw line.CreateException("bevel needs a number") };
                    continue;
            }

            foreach (var copy in ShapePlacementCalculator.GetMatrixOfEachShapeCopy(line))
                AddLine(line, copy * setting.Matrix, setting with
                {
                    Sway = line.HasOption("sway") ? (byte)Math.Clamp(line.GetNumericOptionValue("sway", 0) * 100, 0, 255) : setting.Sway,
                    Swing = line.HasOption("swing") ? LimbSwing.ReadSwingOption(line, (copy * setting.Matrix).M42) : setting.Swing,
                    Bevel = line.GetNumericOptionValue("bevel", setting.Bevel),
                    When = line.FindOptionText("when") ?? setting.When,
                    Unless = line.FindOptionText("unless") ?? setting.Unless,
                });
        }
    }

    void AddLine(ModelFileLine line, in Matrix4x4 place, in InheritedSettings setting)
    {
        switch (line.Kind)
        {
            case "group":
                AddLines(line.Children, setting with { Matrix = place });
                break;
            case "joint":
                // a "joint" line without options adds shapes to the existing joint of the same name
                if (line.Options.Length > 0 || !joints.TryGetValue(line.Name, out var joint))
                    joint = joints[line.Name] = new ModelJoint(place, setting.Joint);
                AddLines(line.Children, setting with { Matrix = Matrix4x4.Identity, Joint = joint });
                break;
            case "pose":
                (joints.GetValueOrDefault(line.Name) ?? throw line.CreateException($"there is no joint \"{line.Name}\" above it"))
                    .MovementsByModelState.Add((line.FindOptionText("when") ?? throw line.CreateException("a pose needs a \"when\""),
                        ShapePlacementCalculator.GetMatrixOfEachShapeCopy(line)[0]));
                break;
            case "part":
                Parts.Add(new ModelPart(MakeUniqueName(line.Name, Parts.Select(static part => part.Name)),
                    setting.PartIndex, GetOriginalMatrix(place, setting)));
                AddLines(line.Children, setting with { Matrix = Matrix4x4.Identity, Joint = null, PartIndex = Parts.Count - 1 });
                break;
            case "point":
                Points.Add(new ModelAttachmentPoint(MakeUniqueName(line.Name, Points.Select(static point => point.Name)),
                    setting.PartIndex, GetOriginalMatrix(place, setting)));
                break;
            case "use":
                if (setting.Depth == MaxUseDepth)
                    throw line.CreateException($"\"{line.Name}\" uses itself");
                var used = findParsedModel(line.Name) ?? throw line.CreateException($"there is no model \"{line.Name}\"");
                if (used.ErrorMessages.Count > 0)
                    throw line.CreateException($"\"{line.Name}\" is damaged: {used.ErrorMessages[0]}");
                var renamed = new Dictionary<string, string>();
                foreach (var option in line.Options)
                    if (option.Name[0] == '=')
                        renamed[option.Name[1..]] = ResolveName(option.Word, setting);
                AddLines(used.Lines, setting with { Matrix = place, Colours = ReadColours(used), Renamed = renamed, Depth = setting.Depth + 1 });
                break;
            default:
                if (!ModelShapeFactory.IsKnownShape(line.Kind))
                    throw line.CreateException($"there is no shape \"{line.Kind}\"");
                if (line.Children.Count > 0)
                    throw line.Children[0].CreateException($"nothing can stand below a {line.Kind}; use group or part");
                var shape = line.FindOptionText("=way") is not { } way ? line
                    : line with
                    {
                        Numbers = [.. line.Numbers, .. GroundShapeParameters.GetValueOrDefault(way)
                            ?? throw line.CreateException($"there is no way \"{way}\" above it")]
                    };
                pieces.Add(new PlacedShape(shape, place, setting.Joint, setting.PartIndex,
                    GetColourIndex(line, setting), setting.Sway, setting.Swing, setting.Bevel, setting.When, setting.Unless));
                break;
        }
    }

    static Matrix4x4 GetOriginalMatrix(in Matrix4x4 place, in InheritedSettings setting) =>
        setting.Joint is { } joint ? place * joint.GetMatrixToParentPart("") : place;

    static string ResolveName(string name, in InheritedSettings setting) => setting.Renamed?.GetValueOrDefault(name) ?? name;

    static string MakeUniqueName(string name, IEnumerable<string> taken)
    {
        var names = taken.ToHashSet();
        var next = name;
        for (var number = 2; names.Contains(next); number++)
            next = $"{name}{number}";
        return next;
    }

    byte GetColourIndex(ModelFileLine line, in InheritedSettings setting)
    {
        if (line.Name.Length == 0)
            throw line.CreateException($"the {line.Kind} has no colour: write its name before the numbers");
        var name = ResolveName(line.Name, setting);
        if (!ownColours.TryGetValue(name, out var colour) && !setting.Colours.TryGetValue(name, out colour)
            && !sharedColours.TryGetValue(name, out colour) && !PaletteColour.TryParse(name, out colour))
            throw line.CreateException($"there is no colour \"{name}\"");
        for (var slot = 0; slot < ColourNames.Count; slot++)
            if (ColourNames[slot] == name && Colours[slot] == colour)
                return (byte)slot;
        if (ColourNames.Count == Model.MaxColours)
            throw line.CreateException($"a model can have {Model.MaxColours} colours at most");
        ColourNames.Add(name);
        Colours.Add(colour);
        return (byte)(ColourNames.Count - 1);
    }

    Dictionary<string, PaletteColour> ReadColours(ModelSource parsedModel)
    {
        var colours = new Dictionary<string, PaletteColour>();
        foreach (var line in parsedModel.Lines)
            if (line.Kind == "colours")
                foreach (var (name, colour) in ReadColours(line))
                    colours[name] = colour;
        return colours;
    }

    Dictionary<string, PaletteColour> ReadColours(ModelFileLine line)
    {
        var colours = new Dictionary<string, PaletteColour>();
        foreach (var option in line.Options)
            colours[option.Name.TrimStart('=')] = sharedColours.TryGetValue(option.Word, out var known) || PaletteColour.TryParse(option.Word, out known)
                ? known
                : throw line.CreateException($"\"{option.Word}\" is no colour like F2DDBE or F2DDBE/shiny");
        return colours;
    }

    // a shape with all settings that it inherits from the lines above it
    readonly record struct PlacedShape(ModelFileLine Line, Matrix4x4 Matrix, ModelJoint? Joint, int PartIndex,
        byte ColourIndex, byte Sway, LimbSwing Swing, float Bevel, string When, string Unless);

    readonly record struct InheritedSettings(Matrix4x4 Matrix, ModelJoint? Joint, int PartIndex, byte Sway, LimbSwing Swing, float Bevel,
        string When, string Unless, Dictionary<string, PaletteColour> Colours, Dictionary<string, string>? Renamed, int Depth);

    // how legs and arms swing while the model walks
    readonly record struct LimbSwing(sbyte Strength, byte PivotHeightIn2CmSteps)
    {
        public static LimbSwing ReadSwingOption(ModelFileLine line, float pivotHeightInModel) =>
            new((sbyte)Math.Clamp(line.GetNumericOptionValue("swing", 0) * 100, -127, 127), (byte)Math.Clamp(pivotHeightInModel * 50, 0, 255));
    }
}
