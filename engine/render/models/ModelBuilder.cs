namespace Engine;

/// <summary>Builds a model from the lines of its file. The constructor finds its parts, points and colours. Each mesh is built later, when it is
/// needed.</summary>
sealed class ModelBuilder
{
    // how many models can be nested by "use" lines
    const int MaxUseDepth = 8;
    const string ApartStatePrefix = "apart";

    // the index of the part that holds all shapes outside of a "part" line
    const int BodyPart = 0;

    // how far the shapes of a broken model are tilted and moved
    const float MaxTiltDegrees = 16, MaxShiftMetres = 0.05f;

    readonly List<PlacedShape> shapes = [];
    readonly Dictionary<string, ModelJoint> joints = [];
    readonly Func<string, ModelSource?> findParsedModel;
    readonly IReadOnlyDictionary<string, PaletteColour> sharedColours;
    readonly Dictionary<string, PaletteColour> ownColours;

    public string ModelName { get; }
    public List<ModelPart> Parts { get; } = [new("", ParentIndex: -1, Matrix4x4.Identity)];
    public List<ModelAttachmentPoint> Points { get; } = [];

    /// <summary>The numbers of all "way" lines, by the name of the line.</summary>
    public Dictionary<string, float[]> WayNumbers { get; } = [];
    public List<string> ColourNames { get; } = [];
    public List<PaletteColour> Colours { get; } = [];
    public Dictionary<string, Dictionary<string, PaletteColour>> Skins { get; } = [];

    /// <summary>All states in which the model looks different.</summary>
    public IEnumerable<string> States
    {
        get
        {
            // each text can name several states, separated by commas
            var stateLists = new List<string>();
            foreach (var shape in shapes)
                stateLists.AddRange([shape.When, shape.Unless]);
            foreach (var joint in joints.Values)
                stateLists.AddRange(joint.Movements.Select(static movement => movement.States));
            return stateLists.SelectMany(static states => states.Split(',', StringSplitOptions.RemoveEmptyEntries)).Distinct();
        }
    }

    public ModelBuilder(ModelSource parsedModel, Func<string, ModelSource?> findParsedModel, IReadOnlyDictionary<string, PaletteColour> sharedColours)
    {
        ModelName = parsedModel.Name;
        this.findParsedModel = findParsedModel;
        this.sharedColours = sharedColours;

        ownColours = ReadColours(parsedModel);
        foreach (var line in parsedModel.Lines)
            if (line.Kind == "skin")
                Skins[line.Name] = ReadColours(line);

        AddLines(parsedModel.Lines, new InheritedSettings(Matrix4x4.Identity, ownColours));
        if (shapes.Count == 0)
            throw new ModelException($"{parsedModel.Location}: the model has no shapes");
    }

    // --- meshes

    /// <summary>Builds the mesh of one part, or of <see cref="Model.AllParts"/>.</summary>
    /// <param name="tolerance">How many metres the mesh may differ from the exact shapes. 0 keeps all details; models that are far away need fewer.</param>
    public MeshData Build(int part, string state, float tolerance)
    {
        // all other parts can turn upside down, so that their undersides become visible
        var staysUpright = part is Model.AllParts or BodyPart;
        var mesh = new MeshBuilder { SimplificationToleranceMetres = tolerance, CanOmitUndersides = staysUpright };

        var looseness = GetLooseness(state);
        for (var index = 0; index < shapes.Count; index++)
        {
            var shape = shapes[index];
            var isInPart = part == Model.AllParts || part == shape.PartIndex;
            if (!isInPart || !shape.IsVisibleIn(state))
                continue;

            var shapeToMesh = shape.GetMatrixToPart(state);
            if (part == Model.AllParts)
                shapeToMesh *= GetPartMatrix(shape.PartIndex);
            AddToMesh(mesh, shape, shapeToMesh, index, looseness);
        }

        return mesh.Build();
    }

    static void AddToMesh(MeshBuilder mesh, in PlacedShape shape, in Matrix4x4 shapeToMesh, int shapeIndex, float looseness)
    {
        mesh.ColourIndex = shape.ColourIndex;
        mesh.WindSwayCentimetres = shape.WindSwayCentimetres;
        mesh.WalkSwingStrength = shape.Swing.Strength;
        mesh.SwingPivotHeightIn2CmSteps = shape.Swing.PivotHeightIn2CmSteps;
        try
        {
            mesh.ShapeToMesh = looseness == 0 ? shapeToMesh : GetMatrixOfLooseShape(shape, shapeToMesh, shapeIndex, looseness);
            ModelShapeFactory.AddShape(mesh, shape.Line, shape.Bevel);
            mesh.EndShape();
        }
        catch (ModelException fault)
        {
            var namesLineOfFile = fault.Message.StartsWith(shape.Line.Location, StringComparison.Ordinal);
            if (namesLineOfFile)
                throw;
            throw shape.Line.CreateException(fault.Message);
        }
    }

    /// <summary>Returns true if a list such as "broken,dirty" contains a state.</summary>
    internal static bool ContainsState(string commaSeparatedStates, string state) =>
        commaSeparatedStates.Length > 0 && commaSeparatedStates.Split(',').Contains(state);

    /// <summary>Returns how far apart the shapes of the model are: for example, 1 in the state "broken", 2.5 in the state "apart250", and 0 in most others.
    /// A model that has special shapes for "broken" also returns 0 in that state.</summary>
    float GetLooseness(string state)
    {
        if (state == "broken")
        {
            var hasShapesForBroken = shapes.Exists(shape => ContainsState(shape.When, state) || ContainsState(shape.Unless, state));
            return hasShapesForBroken ? 0 : 1;
        }

        if (!state.StartsWith(ApartStatePrefix, StringComparison.Ordinal))
            return 0;

        var percent = int.Parse(state.AsSpan(ApartStatePrefix.Length), CultureInfo.InvariantCulture);
        return percent / 100f;
    }

    /// <summary>Returns the new place of a shape in a model that has fallen apart. The first shape stays where it is. The others are tilted and moved in
    /// proportion to <paramref name="looseness"/>.</summary>
    static Matrix4x4 GetMatrixOfLooseShape(in PlacedShape shape, in Matrix4x4 shapeToMesh, int shapeIndex, float looseness)
    {
        if (shapeIndex == 0)
            return shapeToMesh;

        // the shape turns around the axes of its own coordinates
        var bounds = MeasureShape(shape);
        var tiltDegrees = new Vector3(GetNoise(1), GetNoise(2), GetNoise(3)) * MaxTiltDegrees * looseness;

        // it moves along the axes of the mesh: to either side, down, and forwards
        var enlargementInMesh = new Vector3(shapeToMesh.M11, shapeToMesh.M12, shapeToMesh.M13).Length();
        var maxShift = MathF.Min(MaxShiftMetres, bounds.Size.Length() * enlargementInMesh * 0.2f);
        var shift = new Vector3(GetNoise(4), -MathF.Abs(GetNoise(5)), MathF.Abs(GetNoise(6))) * maxShift * looseness;

        // a thin shape moves and turns only within its own plane, because it would sink into the surface below it if it were tilted
        if (shape.Line.Kind is "slab" or "box" && FindThinAxis(bounds.Size) is { } thinAxis)
        {
            tiltDegrees *= thinAxis;
            var shiftWithinPlane = shift * (Vector3.One - thinAxis);
            shift = Vector3.TransformNormal(shiftWithinPlane, shapeToMesh) / enlargementInMesh;
        }

        return CreateTilt(tiltDegrees, bounds.Centre) * shapeToMesh * Matrix4x4.CreateTranslation(shift);

        // Returns a number from -1 to 1 that looks random, but is always the same for this shape and purpose.
        float GetNoise(int purpose) => MathF.Sin(shapeIndex * 12.9898f + purpose * 78.233f) * 43758.547f % 1;
    }

    static Matrix4x4 CreateTilt(Vector3 degrees, Vector3 centre) =>
        Matrix4x4.CreateTranslation(-centre) * Matrix4x4.CreateFromQuaternion(Maths.AnglesToRotation(degrees)) * Matrix4x4.CreateTranslation(centre);

    /// <summary>Returns the box around a shape in its own coordinates.</summary>
    static Box3 MeasureShape(in PlacedShape shape)
    {
        var mesh = new MeshBuilder();
        ModelShapeFactory.AddShape(mesh, shape.Line, shape.Bevel);
        return mesh.Build().Bounds;
    }

    /// <summary>Returns the axis on which a shape is much smaller than on the two others; null if there is none.</summary>
    static Vector3? FindThinAxis(Vector3 size)
    {
        if (size.X * 4 < MathF.Min(size.Y, size.Z))
            return Vector3.UnitX;
        if (size.Y * 4 < MathF.Min(size.X, size.Z))
            return Vector3.UnitY;
        if (size.Z * 4 < MathF.Min(size.X, size.Y))
            return Vector3.UnitZ;
        return null;
    }

    /// <summary>Returns the matrix that converts a part's own coordinates to those of the model, with all parts in their original places.</summary>
    public Matrix4x4 GetPartMatrix(int part)
    {
        var matrix = Matrix4x4.Identity;
        for (; part > 0; part = Parts[part].ParentIndex)
            matrix *= Parts[part].ToParent;
        return matrix;
    }

    // --- lines of the model's file

    /// <summary>Adds the lines of a block. They inherit settings from the line above the block.</summary>
    void AddLines(List<ModelFileLine> lines, in InheritedSettings inheritedSettings)
    {
        var currentSettings = inheritedSettings;
        foreach (var line in lines)
            switch (line.Kind)
            {
                case "colours" or "skin":
                    // are read before all other lines
                    break;
                case "way":
                    WayNumbers[line.Name] = line.Numbers;
                    break;
                case "bevel":
                    if (line.Numbers.Length == 0)
                        throw line.CreateException("bevel needs a number");
                    currentSettings = currentSettings with { Bevel = line.Numbers[0] };
                    break;
                default:
                    foreach (var copyMatrix in ShapePlacementCalculator.GetMatrixOfEachShapeCopy(line))
                        AddLine(line, ReadSettings(line, copyMatrix, currentSettings));
                    break;
            }
    }

    /// <summary>Returns the settings of one copy of a line: those of its own options, and the inherited ones for all others.</summary>
    static InheritedSettings ReadSettings(ModelFileLine line, in Matrix4x4 copyMatrix, in InheritedSettings inheritedSettings)
    {
        var matrix = copyMatrix * inheritedSettings.Matrix;
        return inheritedSettings with
        {
            Matrix = matrix,
            Bevel = line.GetNumericOptionValue("bevel", inheritedSettings.Bevel),
            When = line.FindOptionText("when") ?? inheritedSettings.When,
            Unless = line.FindOptionText("unless") ?? inheritedSettings.Unless,
            WindSwayCentimetres = line.HasOption("sway") ? ReadSwayCentimetres(line) : inheritedSettings.WindSwayCentimetres,
            Swing = line.HasOption("swing") ? LimbSwing.ReadSwingOption(line, pivotHeight: matrix.Translation.Y) : inheritedSettings.Swing,
        };
    }

    static byte ReadSwayCentimetres(ModelFileLine line)
    {
        var metres = line.GetNumericOptionValue("sway", fallback: 0);
        return (byte)Math.Clamp(metres * 100, 0, 255);
    }

    void AddLine(ModelFileLine line, in InheritedSettings settings)
    {
        switch (line.Kind)
        {
            case "group":
                AddLines(line.Children, settings);
                break;
            case "joint":
                AddJoint(line, settings);
                break;
            case "pose":
                AddPose(line);
                break;
            case "part":
                AddPart(line, settings);
                break;
            case "point":
                AddPoint(line, settings);
                break;
            case "use":
                AddUsedModel(line, settings);
                break;
            default:
                AddShape(line, settings);
                break;
        }
    }

    void AddJoint(ModelFileLine line, in InheritedSettings settings)
    {
        // a "joint" line without options adds shapes to the existing joint of the same name
        var isNewJoint = line.Options.Length > 0 || !joints.ContainsKey(line.Name);
        if (isNewJoint)
            joints[line.Name] = new ModelJoint(settings.Matrix, settings.Joint);

        // the shapes of a joint are placed relative to it
        AddLines(line.Children, settings with { Matrix = Matrix4x4.Identity, Joint = joints[line.Name] });
    }

    /// <summary>Adds the movement of a joint in certain states of the model.</summary>
    void AddPose(ModelFileLine line)
    {
        if (!joints.TryGetValue(line.Name, out var joint))
            throw line.CreateException($"there is no joint \"{line.Name}\" above it");

        var states = line.FindOptionText("when") ?? throw line.CreateException("a pose needs a \"when\"");

        // the line describes the movement like the place of a single shape
        var movement = ShapePlacementCalculator.GetMatrixOfEachShapeCopy(line)[0];
        joint.Movements.Add((states, movement));
    }

    void AddPart(ModelFileLine line, in InheritedSettings settings)
    {
        var partName = MakeUniqueName(line.Name, Parts.Select(static part => part.Name));
        Parts.Add(new ModelPart(partName, settings.PartIndex, settings.GetOriginalMatrixToPart()));

        // the shapes of a part are placed relative to it
        AddLines(line.Children, settings with { Matrix = Matrix4x4.Identity, Joint = null, PartIndex = Parts.Count - 1 });
    }

    void AddPoint(ModelFileLine line, in InheritedSettings settings)
    {
        var pointName = MakeUniqueName(line.Name, Points.Select(static point => point.Name));
        Points.Add(new ModelAttachmentPoint(pointName, settings.PartIndex, settings.GetOriginalMatrixToPart()));
    }

    /// <summary>Adds all lines of another model, which a "use" line names.</summary>
    void AddUsedModel(ModelFileLine line, in InheritedSettings settings)
    {
        if (settings.UseDepth == MaxUseDepth)
            throw line.CreateException($"\"{line.Name}\" uses itself");

        var usedModel = findParsedModel(line.Name) ?? throw line.CreateException($"there is no model \"{line.Name}\"");
        if (usedModel.ErrorMessages.Count > 0)
            throw line.CreateException($"\"{line.Name}\" is damaged: {usedModel.ErrorMessages[0]}");

        // an option such as "wall=roof" draws the used model's colour "wall" in this model's colour "roof"
        var replacedColourNames = new Dictionary<string, string>();
        foreach (var option in line.Options)
            if (option.Name[0] == '=')
                replacedColourNames[option.Name[1..]] = settings.GetColourNameInThisModel(option.Word);

        AddLines(usedModel.Lines, settings with
        {
            Colours = ReadColours(usedModel),
            ReplacedColourNames = replacedColourNames,
            UseDepth = settings.UseDepth + 1,
        });
    }

    void AddShape(ModelFileLine line, in InheritedSettings settings)
    {
        if (!ModelShapeFactory.IsKnownShape(line.Kind))
            throw line.CreateException($"there is no shape \"{line.Kind}\"");
        if (line.Children.Count > 0)
            throw line.Children[0].CreateException($"nothing can stand below a {line.Kind}; use group or part");

        var lineWithAllNumbers = AppendWayNumbers(line);
        var colourIndex = GetColourIndex(line, settings);
        shapes.Add(new PlacedShape(lineWithAllNumbers, settings.Matrix, settings.Joint, settings.PartIndex,
            colourIndex, settings.WindSwayCentimetres, settings.Swing, settings.Bevel, settings.When, settings.Unless));
    }

    /// <summary>If a shape names a "way" line, such as in "strip road 8 way=lane", returns its line with the numbers of that way at the end.</summary>
    ModelFileLine AppendWayNumbers(ModelFileLine line)
    {
        var wayName = line.FindOptionText("=way");
        if (wayName is null)
            return line;

        if (!WayNumbers.TryGetValue(wayName, out var wayNumbers))
            throw line.CreateException($"there is no way \"{wayName}\" above it");
        return line with { Numbers = [.. line.Numbers, .. wayNumbers] };
    }

    /// <summary>Returns the name itself or, if it is taken, the name with the first free number, such as "wheel2".</summary>
    static string MakeUniqueName(string name, IEnumerable<string> takenNames)
    {
        var taken = takenNames.ToHashSet();
        var uniqueName = name;
        for (var number = 2; taken.Contains(uniqueName); number++)
            uniqueName = $"{name}{number}";
        return uniqueName;
    }

    // --- colours

    /// <summary>Returns the index of a shape's colour in <see cref="Colours"/>. Adds the colour if no other shape has it.</summary>
    byte GetColourIndex(ModelFileLine line, in InheritedSettings settings)
    {
        if (line.Name.Length == 0)
            throw line.CreateException($"the {line.Kind} has no colour: write its name before the numbers");

        var name = settings.GetColourNameInThisModel(line.Name);
        if (!TryFindColour(name, settings, out var colour))
            throw line.CreateException($"there is no colour \"{name}\"");

        for (var index = 0; index < ColourNames.Count; index++)
            if (ColourNames[index] == name && Colours[index] == colour)
                return (byte)index;

        if (ColourNames.Count == Model.MaxColours)
            throw line.CreateException($"a model can have {Model.MaxColours} colours at most");
        ColourNames.Add(name);
        Colours.Add(colour);
        return (byte)(ColourNames.Count - 1);
    }

    /// <summary>Finds a colour by its name, or reads a value such as F2DDBE. This model's colours come before those of a model that it uses, and before those
    /// that all models share.</summary>
    bool TryFindColour(string name, in InheritedSettings settings, out PaletteColour colour) =>
        ownColours.TryGetValue(name, out colour)
        || settings.Colours.TryGetValue(name, out colour)
        || sharedColours.TryGetValue(name, out colour)
        || PaletteColour.TryParse(name, out colour);

    /// <summary>Reads all "colours" lines of a model.</summary>
    Dictionary<string, PaletteColour> ReadColours(ModelSource parsedModel)
    {
        var colours = new Dictionary<string, PaletteColour>();
        foreach (var line in parsedModel.Lines)
            if (line.Kind == "colours")
                foreach (var (name, colour) in ReadColours(line))
                    colours[name] = colour;
        return colours;
    }

    /// <summary>Reads the colours of a line such as "skin mint body=8FD3B6 roof=wood".</summary>
    Dictionary<string, PaletteColour> ReadColours(ModelFileLine line)
    {
        var colours = new Dictionary<string, PaletteColour>();
        foreach (var option in line.Options)
        {
            var isColour = sharedColours.TryGetValue(option.Word, out var colour) || PaletteColour.TryParse(option.Word, out colour);
            if (!isColour)
                throw line.CreateException($"\"{option.Word}\" is no colour like F2DDBE or F2DDBE/shiny");

            // the option "body=8FD3B6" has the name "=body"
            var colourName = option.Name.TrimStart('=');
            colours[colourName] = colour;
        }

        return colours;
    }

    /// <summary>A shape with all settings that it inherits from the lines above it.</summary>
    /// <param name="Matrix">The matrix from the shape's own coordinates to those of its joint or, without a joint, of its part.</param>
    readonly record struct PlacedShape(ModelFileLine Line, Matrix4x4 Matrix, ModelJoint? Joint, int PartIndex,
        byte ColourIndex, byte WindSwayCentimetres, LimbSwing Swing, float Bevel, string When, string Unless)
    {
        public bool IsVisibleIn(string state)
        {
            var isShown = When.Length == 0 || ContainsState(When, state);
            return isShown && !ContainsState(Unless, state);
        }

        public Matrix4x4 GetMatrixToPart(string state) => Joint is null ? Matrix : Matrix * Joint.GetMatrixToParentPart(state);
    }

    /// <summary>The settings that a line passes on to the lines below it.</summary>
    /// <param name="Matrix">The matrix from the line's own coordinates to those of its joint or, without a joint, of its part.</param>
    /// <param name="Colours">The colours of the model that the line comes from.</param>
    readonly record struct InheritedSettings(Matrix4x4 Matrix, IReadOnlyDictionary<string, PaletteColour> Colours)
    {
        public ModelJoint? Joint { get; init; }
        public int PartIndex { get; init; }
        public byte WindSwayCentimetres { get; init; }
        public LimbSwing Swing { get; init; }
        public float Bevel { get; init; } = ModelShapeFactory.AutomaticBevel;

        /// <summary>The states in which shapes are visible, separated by commas; "" for all.</summary>
        public string When { get; init; } = "";

        /// <summary>The states in which shapes are invisible, separated by commas; "" for none.</summary>
        public string Unless { get; init; } = "";

        /// <summary>For the lines of a used model: the names of its colours that are replaced, each with the name that replaces it.</summary>
        public IReadOnlyDictionary<string, string>? ReplacedColourNames { get; init; }

        /// <summary>The number of "use" lines that have led to this line.</summary>
        public int UseDepth { get; init; }

        public string GetColourNameInThisModel(string name) => ReplacedColourNames?.GetValueOrDefault(name) ?? name;

        /// <summary>Returns the matrix from the line's own coordinates to those of its part, in the model's usual state.</summary>
        public Matrix4x4 GetOriginalMatrixToPart() => Joint is null ? Matrix : Matrix * Joint.GetMatrixToParentPart("");
    }

    /// <summary>How legs and arms swing while the model walks.</summary>
    readonly record struct LimbSwing(sbyte Strength, byte PivotHeightIn2CmSteps)
    {
        public static LimbSwing ReadSwingOption(ModelFileLine line, float pivotHeight)
        {
            var strength = (sbyte)Math.Clamp(line.GetNumericOptionValue("swing", 0) * 100, -127, 127);
            var pivotHeightIn2CmSteps = (byte)Math.Clamp(pivotHeight * 50, 0, 255);
            return new(strength, pivotHeightIn2CmSteps);
        }
    }
}
