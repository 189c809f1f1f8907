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

    readonly Dictionary<string, ModelSource> parsedModels = [];
    readonly ConcurrentDictionary<string, CachedModel> models = [];
    int endedSceneCount;

    /// <summary>The palettes of each model. They are kept when the model is released and used again when it is loaded again, because each new palette takes up
    /// another row of the palette texture.</summary>
    readonly ConcurrentDictionary<string, Dictionary<(string Skin, ModelLook Look), ModelPalette>> palettes = [];
    readonly Dictionary<string, PaletteColour> colours = [];

    /// <summary>The skins that every model can use. Each one gives new values to some of the named colours.</summary>
    readonly Dictionary<string, Dictionary<string, PaletteColour>> skins = [];

    static readonly Lazy<ModelLibrary> content = new(static () => new ModelLibrary(ContentFolder.GetSubfolderPath("models")));

    /// <summary>The game's own models. They are read only once and shared by all worlds.</summary>
    public static ModelLibrary Shared => content.Value;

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
        foreach (var source in ModelParser.ParseModels(fileName, text))
        {
            if (source.Name == "colours")
                ReadColours(source);
            else if (source.Name.Length == 0)
                Log.Error($"Models: {source.ErrorMessages[0]}");
            else if (!parsedModels.TryAdd(source.Name, source))
                Log.Error($"Models: {source.Location}: \"{source.Name}\" exists already at {parsedModels[source.Name].Location}");
        }
    }

    /// <summary>Returns the model with this name. If it is missing or damaged, logs the fault once and returns a placeholder.</summary>
    public Model GetModel(string name)
    {
        var entry = models.GetOrAdd(name, static (name, library) => new(() => library.BuildOrReplace(name)), this);
        entry.LastUsedSceneNumber = endedSceneCount;
        return entry.Model.Value;
    }

    /// <summary>Releases the models that weren't requested during the last few scenes. Must be called each time a scene ends.</summary>
    internal void ReleaseUnused()
    {
        endedSceneCount++;
        foreach (var (name, entry) in models)
            if (endedSceneCount - entry.LastUsedSceneNumber > MaxUnusedScenes)
                models.TryRemove(name, out _);
    }

    /// <summary>Builds the meshes of many models on all processor cores, before they are shown together.</summary>
    public void BuildMeshes(IEnumerable<(string Model, string State)> wanted) => Parallel.ForEach(wanted.Distinct(), one =>
    {
        GetModel(one.Model).GetDetailLevels(state: one.State);
    });

    Model BuildOrReplace(string name)
    {
        try
        {
            if (FindParsedModel(name) is not { } source)
                throw new ModelException($"there is no model \"{name}\"");
            if (source.ErrorMessages.Count > 0)
                throw new ModelException(string.Join("; ", source.ErrorMessages));
            return Assemble(source);
        }
        catch (ModelException fault)
        {
            Log.Error($"Model {name}: {fault.Message}");
            return Assemble(ModelParser.ParseModels("stand-in", Placeholder)[0]);
        }
    }

    Model Assemble(ModelSource parsedModel) =>
        new(new ModelBuilder(parsedModel, name => FindParsedModel(name), colours), skins, palettes.GetOrAdd(parsedModel.Name, static _ => []));

    /// <summary>Returns the parsed model with this name, or null if there is none. If the model is derived from another one, the text lines of the other model
    /// are put in front of its own.</summary>
    ModelSource? FindParsedModel(string name, int depth = 0)
    {
        if (!parsedModels.TryGetValue(name, out var source) || source.BaseModelName is not { } like)
            return source;
        if (depth == MaxInheritanceDepth || FindParsedModel(like, depth + 1) is not { } basis)
            return source with { ErrorMessages = [.. source.ErrorMessages, $"{source.Location}: there is no model \"{like}\" that it could be like"] };

        return source with { Lines = [.. basis.Lines, .. source.Lines], ErrorMessages = [.. basis.ErrorMessages, .. source.ErrorMessages] };
    }

    void ReadColours(ModelSource parsedModel)
    {
        foreach (var line in parsedModel.Lines)
        {
            var into = line.Kind != "skin" ? colours : skins.TryGetValue(line.Name, out var skin) ? skin : skins[line.Name] = [];
            foreach (var option in line.Options)
                if (PaletteColour.TryParse(option.Word, out var colour))
                    into[option.Name[1..]] = colour;
                else
                    Log.Error($"Models: {line.Location}: \"{option.Word}\" is no colour");
        }
    }

    sealed class CachedModel(Func<Model> make)
    {
        public readonly Lazy<Model> Model = new(make);
        public int LastUsedSceneNumber;
    }
}
