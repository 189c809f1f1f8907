namespace Vantor.UI.Kit;

/// <summary>Creates texts and pictures.</summary>
public static class TextAndPictureFactory
{
    public static Text AddText(this SceneObject parent, string content, TextStyle? style = null) =>
        parent.AddChild("text").Add<Text>(text =>
        {
            text.Style = style ?? Theme.Body;
            text.Content = content;
        });

    /// <summary>Creates a text whose content is set later.</summary>
    public static Text AddEmptyText(this SceneObject parent, TextStyle? style = null) => parent.AddText("", style);

    /// <summary>Sets a localized text, which changes with the player's language.</summary>
    /// <param name="arguments">The values for the text's placeholders.</param>
    public static Text Localize(this Text text, LocalizedText localizedText, params object?[] arguments)
    {
        var binding = text.Object.Get<LocalizedTextBinding>() ?? text.Object.Add<LocalizedTextBinding>(newBinding => newBinding.TargetText = text);
        binding.SetText(localizedText, arguments);
        return text;
    }

    /// <summary>Creates a localized text.</summary>
    public static Text AddText(this SceneObject parent, LocalizedText localizedText, TextStyle? style = null) =>
        parent.AddEmptyText(style).Localize(localizedText);

    /// <summary>Creates the main text of a popup, with space around it.</summary>
    public static Text AddPopupMessage(this SceneObject panel, string content = "")
    {
        var column = panel.AddColumn(padding: new Insets(0, Theme.SpacingXS), name: "message");
        return column.AddText(content, Theme.Message);
    }

    public static Text AddPopupMessage(this SceneObject panel, LocalizedText localizedText) => panel.AddPopupMessage().Localize(localizedText);

    public static Text AddHeading(this SceneObject parent, string content) => parent.AddText(content, Theme.Heading);

    public static Text AddLabel(this SceneObject parent, string content) => parent.AddText(content, Theme.Label);

    public static Text AddNumber(this SceneObject parent, string content) => parent.AddText(content, Theme.Number);

    /// <summary>Creates a square picture.</summary>
    public static Image AddPicture(this SceneObject parent, Picture? picture, float size) => parent.AddPicture(picture, new Vector2(size));

    public static Image AddPicture(this SceneObject parent, Picture? picture, Vector2 size)
    {
        var pictureObject = parent.AddChild("picture").SetFixedSize(size.X, size.Y);
        return pictureObject.Add<Image>(image =>
        {
            image.Picture = picture;
            image.CatchesTouches = false;
        });
    }

    /// <summary>Creates a square image that shows nothing until its <see cref="Image.Picture"/> is set.</summary>
    public static Image AddEmptyPicture(this SceneObject parent, float size) => parent.AddPicture(picture: null, size);

    /// <summary>Creates an image that shows nothing until its <see cref="Image.Picture"/> is set.</summary>
    public static Image AddEmptyPicture(this SceneObject parent, Vector2 size) => parent.AddPicture(picture: null, size);

    /// <summary>Creates a picture with an icon from <see cref="Icons"/>.</summary>
    public static Image AddIcon(this SceneObject parent, string name, float size = 32) => parent.AddPicture(Icons.Get(name), size);
}
