using System.Security.Cryptography;
using System.Text;
using System.Text.RegularExpressions;

/// <summary>Stores from which version of the models the pictures in a folder were drawn, so that only pictures of changed models are drawn again.</summary>
sealed partial class ModelPictureManifest
{
    // A model that is drawn at each start, to notice changes of the drawing code. If its picture differs from last time, all pictures are drawn again.
    const string Sample = """
        model sample
          colours roof=E2574C glass=8CCBE8/shiny lamp=FFE9A6/glow
          box roof 1 .5 .6 taper .6 .8
          ball glass .3 at .3 .5 0
          lathe roof 0 0 .3 0 .2 .5 0 .6 smooth at -.4 .4 .2
          tube lamp .05 0 0 .5 .3 .6 .5 .5 .2 .6 smooth
          text lamp .3 "A" at -.2 .1 .4
        """;

    readonly string file;
    readonly Dictionary<string, string> modelTexts = [];
    readonly Dictionary<string, string> oldHashes = [];
    readonly Dictionary<string, string> newHashes = [];
    readonly string commonText;

    public ModelPictureManifest(string modelFolder, string pictureFolder)
    {
        file = Path.Combine(pictureFolder, "drawn.txt");
        if (File.Exists(file))
            foreach (var line in File.ReadLines(file))
                if (line.Split(' ') is [var name, var mark])
                    oldHashes[name] = mark;
        foreach (var source in Directory.EnumerateFiles(modelFolder, "*.model", SearchOption.AllDirectories).Order(StringComparer.Ordinal))
            foreach (var text in ModelStart().Split(File.ReadAllText(source)))
                if (text.StartsWith("model ", StringComparison.Ordinal))
                    modelTexts[text.Split((char[]?)null, 3)[1]] = text;
        var library = new ModelLibrary();
        library.AddModels("sample", Sample);
        commonText = modelTexts.GetValueOrDefault("colours")
            + Convert.ToHexString(SHA256.HashData(ModelPictureRenderer.DrawModel(library.GetModel("sample"), 48).Pixels));
    }

    /// <summary>Returns true if a picture is missing, or if its model or another model that this one uses has changed.</summary>
    public bool IsPictureOutdated(ModelPictureRequest request)
    {
        var used = new SortedSet<string>(StringComparer.Ordinal);
        CollectUsedModels(request.Model, used);
        var text = new StringBuilder(commonText).Append(request);
        foreach (var name in used)
            text.Append(modelTexts[name]);
        var mark = newHashes[request.PictureFileName] = Convert.ToHexString(SHA256.HashData(Encoding.UTF8.GetBytes(text.ToString())));
        return oldHashes.GetValueOrDefault(request.PictureFileName) != mark || !File.Exists(GetPicturePath(request));
    }

    public string GetPicturePath(ModelPictureRequest request) => Path.Combine(Path.GetDirectoryName(file)!, request.PictureFileName + ".webp");

    /// <summary>Saves the list of pictures, and deletes pictures that are no longer needed. Call this after all pictures are drawn.</summary>
    public void Save()
    {
        foreach (var name in oldHashes.Keys.Where(name => !newHashes.ContainsKey(name)))
            File.Delete(Path.Combine(Path.GetDirectoryName(file)!, name + ".webp"));
        File.WriteAllLines(file, newHashes.Select(static one => $"{one.Key} {one.Value}"));
    }

    void CollectUsedModels(string model, SortedSet<string> used)
    {
        if (!modelTexts.TryGetValue(model, out var text) || !used.Add(model))
            return;
        foreach (Match use in UsedModel().Matches(text))
            CollectUsedModels(use.Groups[1].Value, used);
    }

    [GeneratedRegex(@"^(?=model )", RegexOptions.Multiline)]
    private static partial Regex ModelStart();

    [GeneratedRegex(@"^(?:\s+use|model \S+ like) (\S+)", RegexOptions.Multiline)]
    private static partial Regex UsedModel();
}
