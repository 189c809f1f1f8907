namespace Vantor;

/// <summary>
/// Registers the pictures of all models under the asset addresses by which cards, profiles and bidders load them. The build draws these pictures.
/// </summary>
public sealed class ModelThumbnailsFeature : IFeature
{
    const string PlayerPrefix = "player_character", CharacterPrefix = "character_", PinPicturePrefix = "pin_image_", OpenBoxSuffix = "-open";

    public void AddTo(World world)
    {
        var folder = new DirectoryInfo(Path.Combine(ContentFolder.GetSubfolderPath("pictures"), "models"));
        if (!folder.Exists)
        {
            Log.Error($"The portraits of the models are missing: {folder}");
            return;
        }

        foreach (var file in folder.EnumerateFiles("*.webp"))
        {
            var pictureName = Path.GetFileNameWithoutExtension(file.Name);
            foreach (var address in GetAssetAddressesForPicture(pictureName))
                world.Assets.Register(address, () => LoadInBackground(file.FullName));
        }
    }

    static Task<object?> LoadInBackground(string path) => BackgroundWork.Run<object?>(() => PictureFiles.Load(path));

    /// <summary>Returns the addresses under which the game loads the picture with this name.</summary>
    public static IEnumerable<string> GetAssetAddressesForPicture(string pictureName)
    {
        // the list of bidders after an auction shows this picture for the player
        if (pictureName == $"{PlayerPrefix}0")
            return [pictureName, "user_char_icon"];

        if (HasPrefix(PlayerPrefix) || HasPrefix(PinPicturePrefix))
            return [pictureName];
        if (HasPrefix(CharacterPrefix))
            return GetPortraitAddresses(pictureName[CharacterPrefix.Length..]);

        // all other pictures are icons of models
        var isOpenBox = pictureName.EndsWith(OpenBoxSuffix, StringComparison.Ordinal);
        return isOpenBox ? [$"{pictureName[..^OpenBoxSuffix.Length]}_icon_open"] : [$"{pictureName}_icon"];

        bool HasPrefix(string prefix) => pictureName.StartsWith(prefix, StringComparison.Ordinal);
    }

    /// <param name="portraitName">The name of a person's portrait in the form "PERSON-EXPRESSION-FRAMING".</param>
    static string[] GetPortraitAddresses(string portraitName) => portraitName.Split('-') switch
    {
        [var person, "neutral", "icon"] => [$"character-{person}-neutral[icon]", $"{person}_char_icon"],
        [var person, var expression, var framing] => [$"character-{person}-{expression}[{framing}]"],
        _ => [],
    };
}
