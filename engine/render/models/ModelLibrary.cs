using System.Collections.Concurrent;

namespace Engine;

/// <summary>All models in a folder, by name. Each one is built when it is first requested.</summary>
public sealed class ModelLibrary
{
    const string Placeholder = """
        model stand_in
          box F08A24 1 1 1
          text FFFFFF .7 "?" at 0 .15 .5
          text FFFFFF .7 "?" at 0 .15 .5 turn 90
        """;

    const int MaxInheritanceDepth = 4;

    /// <summary>A model is released when more than this many scenes have ended since it was last requested.</summary>
    const int MaxUnusedScenes = 3;

    static readonly Lazy<ModelLibrary> sharedLibrary = new(static () => new ModelLibrary(ContentFolder.GetSubfolderPath("models")));

    readonly Dictionary<string, ModelSource> parsedModels = [];
    readonly ConcurrentDictionary<string, CachedModel> models = [];
    int endedSceneCount;

    /// <summary>The palettes of each model. They are kept when the model is released and used again when it is loaded again, because each new palette takes up
    /// another row of the palette texture.</summary>
    readonly ConcurrentDictionary<string, Dictionary<(string Skin, ModelLook Look), ModelPalette>> palettes = [];

    /// <summary>The colours that every model can use, by name.</summary>
    readonly Dictionary<string, PaletteColour> sharedColours = [];

    /// <summary>The skins that every model can use. Each one gives new values to some of the named colours.</summary>
    readonly Dictionary<string, Dictionary<string, PaletteColour>> sharedSkins = [];

    /// <summary>The game's own models. They are read only once and shared by all worlds.</summary>
    public static ModelLibrary Shared => sharedLibrary.Value;

    /// <summary>Reads all "*.model" files in a folder, and the shared colours. A damaged model is reported when it is first used.</summary>
    public ModelLibrary(string folderToLoad)
    {
        if (!Directory.Exists(folderToLoad))
        {
            Log.Error($"The folder of the models is missing: {folderToLoad}");
            return;
        }

        foreach (var file in Directory.EnumerateFiles(folderToLoad, "*.model", SearchOption.AllDirectories).Order(StringComparer.Ordinal))
            AddModels(Path.GetRelativePath(folderToLoad, file), File.ReadAllText(file));
    }

    public ModelLibrary() { }

    /// <summary>The names of all models.</summary>
    public IReadOnlyCollection<string> ModelNames => parsedModels.Keys;

    public bool ContainsModel(string name) => parsedModels.ContainsKey(name);

    /// <summary>Adds the models from the text of a file. A model named "colours" holds the colours that all models share.</summary>
    public void AddModels(string fileName, string text)
    {
        foreach (var parsedModel in ModelParser.ParseModels(fileName, text))
        {
            var hasFaultyFirstLine = parsedModel.Name.Length == 0;
            if (parsedModel.Name == "colours")
                ReadSharedColours(parsedModel);
            else if (hasFaultyFirstLine)
                Log.Error($"Models: {parsedModel.ErrorMessages[0]}");
            else if (!parsedModels.TryAdd(parsedModel.Name, parsedModel))
                Log.Error($"Models: {parsedModel.Location}: \"{parsedModel.Name}\" exists already at {parsedModels[parsedModel.Name].Location}");
        }
    }

    /// <summary>Returns the model with this name. If it is missing or damaged, logs the fault once and returns a placeholder.</summary>
    public Model GetModel(string name)
    {
        // if several threads request the model at the same time, they all get the same one, and it is built only once
        if (!models.TryGetValue(name, out var cachedModel))
            cachedModel = models.GetOrAdd(name, new CachedModel(this, name));

        cachedModel.LastUsedSceneNumber = endedSceneCount;
        return cachedModel.Model.Value;
    }

    /// <summary>Releases the models that weren't requested during the last few scenes. Must be called each time a scene ends.</summary>
    internal void ReleaseUnused()
    {
        endedSceneCount++;
        foreach (var (name, cachedModel) in models)
        {
            var unusedSceneCount = endedSceneCount - cachedModel.LastUsedSceneNumber;
            if (unusedSceneCount > MaxUnusedScenes)
                models.TryRemove(name, out _);
        }
    }

    /// <summary>Builds the meshes of many models on all processor cores, before they are shown together.</summary>
    public void BuildMeshes(IEnumerable<(string Model, string State)> neededMeshes) =>
        Parallel.ForEach(neededMeshes.Distinct(), needed => GetModel(needed.Model).GetDetailLevels(state: needed.State));

    Model BuildModelOrPlaceholder(string name)
    {
        try
        {
            var parsedModel = FindParsedModel(name) ?? throw new ModelException($"there is no model \"{name}\"");
            if (parsedModel.ErrorMessages.Count > 0)
                throw new ModelException(string.Join("; ", parsedModel.ErrorMessages));
            return BuildModel(parsedModel);
        }
        catch (ModelException fault)
        {
            Log.Error($"Model {name}: {fault.Message}");
            return BuildModel(ModelParser.ParseModels("stand-in", Placeholder)[0]);
        }
    }

    Model BuildModel(ModelSource parsedModel)
    {
        var builder = new ModelBuilder(parsedModel, name => FindParsedModel(name), sharedColours);
        return new Model(builder, sharedSkins, palettes.GetOrAdd(parsedModel.Name, static _ => []));
    }

    /// <summary>Returns the parsed model with this name, or null if there is none. If the model is derived from another one, the lines of the other model are
    /// put in front of its own.</summary>
    /// <param name="depth">How many models have been derived from this one on the way to the requested model.</param>
    ModelSource? FindParsedModel(string name, int depth = 0)
    {
        var parsedModel = parsedModels.GetValueOrDefault(name);
        var baseName = parsedModel?.BaseModelName;
        if (parsedModel is null || baseName is null)
            return parsedModel;

        var baseModel = depth < MaxInheritanceDepth ? FindParsedModel(baseName, depth + 1) : null;
        if (baseModel is null)
        {
            var error = $"{parsedModel.Location}: there is no model \"{baseName}\" that it could be like";
            return parsedModel with { ErrorMessages = [.. parsedModel.ErrorMessages, error] };
        }

        return parsedModel with
        {
            Lines = [.. baseModel.Lines, .. parsedModel.Lines],
            ErrorMessages = [.. baseModel.ErrorMessages, .. parsedModel.ErrorMessages],
        };
    }

    /// <summary>Reads the colours and skins that all models share. A faulty colour is logged and left out.</summary>
    void ReadSharedColours(ModelSource parsedModel)
    {
        foreach (var line in parsedModel.Lines)
        {
            var colours = line.Kind == "skin" ? GetOrAddSharedSkin(line.Name) : sharedColours;
            foreach (var option in line.Options)
            {
                // the parser puts "=" before the name of a colour
                var colourName = option.Name[1..];
                if (PaletteColour.TryParse(option.Word, out var colour))
                    colours[colourName] = colour;
                else
                    Log.Error($"Models: {line.Location}: \"{option.Word}\" is no colour");
            }
        }
    }

    Dictionary<string, PaletteColour> GetOrAddSharedSkin(string name)
    {
        if (sharedSkins.TryGetValue(name, out var skin))
            return skin;

        skin = [];
        sharedSkins[name] = skin;
        return skin;
    }

    /// <summary>A model that is built when its value is read for the first time.</summary>
    sealed class CachedModel(ModelLibrary library, string name)
    {
        public readonly Lazy<Model> Model = new(() => library.BuildModelOrPlaceholder(name));
        public int LastUsedSceneNumber;
    }
}
