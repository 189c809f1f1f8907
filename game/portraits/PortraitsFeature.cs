namespace Vantor;

/// <summary>Gives the portraits that the build draws of all models the addresses under which cards, profiles and bidders ask for them.</summary>
public sealed class PortraitsFeature : IFeature
{
    const string Player = "player_character", Person = "character_";

    public void AddTo(World world)
    {
        var folder = new DirectoryInfo(Path.Combine(ContentFolder.Find("pictures"), "models"));
        if (!folder.Exists)
        {
            Log.Error($"The portraits of the models are missing: {folder}");
            return;
        }
        foreach (var file in folder.EnumerateFiles("*.png"))
            foreach (var address in FindAddresses(Path.GetFileNameWithoutExtension(file.Name)))
                world.Assets.Register(address, () => Task.Run<object?>(() => PictureFiles.Load(file.FullName)));
    }

    /// <summary>The addresses of a portrait named after its model or, for one of several faces, "MODEL-FACE".</summary>
    public static IEnumerable<string> FindAddresses(string portrait)
    {
        if (portrait.StartsWith(Player, StringComparison.Ordinal))
            return [portrait];
        if (!portrait.StartsWith(Person, StringComparison.Ordinal))
            return [$"{portrait}_icon"];
        var (person, face) = portrait[Person.Length..].Split('-') is [var first, var second] ? (first, second) : (portrait[Person.Length..], "neutral");
        return ((string[])["icon", "half", "full"]).Select(size => $"character-{person}-{face}[{size}]");
    }
}
