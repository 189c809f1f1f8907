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

    /// <summary>The colours, and a hash that changes with the drawing code. All pictures depend on them.</summary>
    readonly string commonText;

    public ModelPictureManifest(string modelFolder, string pictureFolder)
    {
        file = Path.Combine(pictureFolder, "drawn.txt");
        if (File.Exists(file))
            ReadOldHashes();
        ReadModelTexts(modelFolder);
        commonText = modelTexts.GetValueOrDefault("colours") + GetHashOfSamplePicture();
    }

    void ReadOldHashes()
    {
        foreach (var line in File.ReadLines(file))
            if (line.Split(' ') is [var pictureName, var hash])
                oldHashes[pictureName] = hash;
    }

    /// <summary>Reads the text of each model, which begins with the word "model" and the model's name. A file can contain several models.</summary>
    void ReadModelTexts(string modelFolder)
    {
        foreach (var path in Directory.EnumerateFiles(modelFolder, "*.model", SearchOption.AllDirectories).Order(StringComparer.Ordinal))
            foreach (var text in ModelStart().Split(File.ReadAllText(path)))
            {
                // the text before the first model is a comment
                if (text.StartsWith("model ", StringComparison.Ordinal))
                    modelTexts[GetSecondWord(text)] = text;
            }
    }

    static string GetSecondWord(string text) => text.Split((char[]?)null, count: 3)[1];

    static string GetHashOfSamplePicture()
    {
        var library = new ModelLibrary();
        library.AddModels("sample", Sample);
        var picture = ModelPictureRenderer.DrawModel(library.GetModel("sample"), 48);
        return Convert.ToHexString(SHA256.HashData(picture.Pixels));
    }

    /// <summary>Returns true if a picture is missing, or if its model or another model that this one uses has changed. Stores the picture's new hash.</summary>
    public bool IsPictureOutdated(ModelPictureRequest request)
    {
        var hash = CalculateHash(request);
        newHashes[request.PictureFileName] = hash;
        var hasChanged = oldHashes.GetValueOrDefault(request.PictureFileName) != hash;
        return hasChanged || !File.Exists(GetPicturePath(request));
    }

    /// <summary>Returns a hash of everything on which the picture depends: the request, the texts of all models in it, and what all pictures share.</summary>
    string CalculateHash(ModelPictureRequest request)
    {
        var usedModels = new SortedSet<string>(StringComparer.Ordinal);
        CollectUsedModels(request.Model, usedModels);

        var text = new StringBuilder(commonText).Append(request);
        foreach (var model in usedModels)
            text.Append(modelTexts[model]);
        return Convert.ToHexString(SHA256.HashData(Encoding.UTF8.GetBytes(text.ToString())));
    }

    public string GetPicturePath(ModelPictureRequest request) => Path.Combine(Path.GetDirectoryName(file)!, request.PictureFileName + ".webp");

    /// <summary>Saves the list of pictures, and deletes pictures that are no longer needed. Call this after all pictures are drawn.</summary>
    public void Save()
    {
        foreach (var name in oldHashes.Keys.Where(name => !newHashes.ContainsKey(name)))
            File.Delete(Path.Combine(Path.GetDirectoryName(file)!, name + ".webp"));
        File.WriteAllLines(file, newHashes.Select(static one => $"{one.Key} {one.Value}"));
    }

    /// <summary>Adds a model, and all models of which it consists, to the set.</summary>
    void CollectUsedModels(string model, SortedSet<string> usedModels)
    {
        var isNew = modelTexts.TryGetValue(model, out var text) && usedModels.Add(model);
        if (!isNew)
            return;

        foreach (Match use in UsedModel().Matches(text!))
            CollectUsedModels(use.Groups[1].Value, usedModels);
    }

    [GeneratedRegex(@"^(?=model )", RegexOptions.Multiline)]
    private static partial Regex ModelStart();

    [GeneratedRegex(@"^(?:\s+use|model \S+ like) (\S+)", RegexOptions.Multiline)]
    private static partial Regex UsedModel();
}
