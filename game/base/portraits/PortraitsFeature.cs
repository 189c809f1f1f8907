namespace Vantor;

/// <summary>Registers the pictures that the build draws of all models, under the asset addresses by which cards, profiles and bidders load them.</summary>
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
                world.Assets.Register(address, () => BackgroundWork.Run<object?>(() => PictureFiles.Load(file.FullName)));
    }

    /// <summary>
    /// Returns the asset addresses of a portrait. The portrait's name is the name of its
    /// model, "MODEL-EXPRESSION-SIZE" for a person, or "MODEL-open" for an opened box.
    /// </summary>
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
