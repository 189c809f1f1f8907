namespace Vantor;

/// <summary>Gives the portraits that the build draws of all models the addresses under which cards, profiles and bidders ask for them.</summary>
public sealed class PortraitsFeature : IFeature
{
    const string Player = "player_character", Person = "character_", Postcard = "pin_image_", Open = "-open";

    public void AddTo(World world)
    {
        var folder = new DirectoryInfo(Path.Combine(ContentFolder.Find("pictures"), "models"));
        if (!folder.Exists)
        {
            Log.Error($"The portraits of the models are missing: {folder}");
            return;
        }
        foreach (var file in folder.EnumerateFiles("*.webp"))
            foreach (var address in FindAddresses(Path.GetFileNameWithoutExtension(file.Name)))
                world.Assets.Register(address, () => Elsewhere.Run<object?>(() => PictureFiles.Load(file.FullName)));
    }

    /// <summary>The addresses of a portrait named after its model, for people "MODEL-FACE-FRAMING", for an opened box "MODEL-open".</summary>
    public static IEnumerable<string> FindAddresses(string portrait)
    {
        if (portrait == $"{Player}0")
            return [portrait, "user_char_icon"];
        if (portrait.StartsWith(Player, StringComparison.Ordinal) || portrait.StartsWith(Postcard, StringComparison.Ordinal))
            return [portrait];
        if (!portrait.StartsWith(Person, StringComparison.Ordinal))
            return [portrait.EndsWith(Open, StringComparison.Ordinal) ? $"{portrait[..^Open.Length]}_icon_open" : $"{portrait}_icon"];
        return portrait[Person.Length..].Split('-') switch
        {
            [var person, "neutral", "icon"] => [$"character-{person}-neutral[icon]", $"{person}_char_icon"],
            [var person, var face, var framing] => [$"character-{person}-{face}[{framing}]"],
            _ => [],
        };
    }
}
