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

    /// <summary>Sets a localized text, which changes with the player's language.</summary>
    public static Text Localize(this Text text, LocalizedText localizedText, params object?[] arguments)
    {
        var binding = text.Object.Get<LocalizedTextBinding>() ?? text.Object.Add<LocalizedTextBinding>(one => one.TargetText = text);
        binding.SetText(localizedText, arguments);
        return text;
    }

    /// <summary>Creates a localized text.</summary>
    public static Text AddText(this SceneObject parent, LocalizedText localizedText, TextStyle? style = null) =>
        parent.AddText("", style).Localize(localizedText);

    /// <summary>Creates the main text of a popup, with space around it.</summary>
    public static Text AddPopupMessage(this SceneObject panel, string content = "")
    {
        Text text = null!;
        panel.AddColumn(column => text = column.AddText(content, Theme.Message), padding: new Insets(0, Theme.SpacingXS), name: "message");
        return text;
    }

    public static Text AddPopupMessage(this SceneObject panel, LocalizedText localizedText) => panel.AddPopupMessage().Localize(localizedText);

    public static Text AddHeading(this SceneObject parent, string content) => parent.AddText(content, Theme.Heading);

    public static Text AddLabel(this SceneObject parent, string content) => parent.AddText(content, Theme.Label);

    public static Text AddNumber(this SceneObject parent, string content) => parent.AddText(content, Theme.Number);

    public static Image AddPicture(this SceneObject parent, Picture? picture, float size) => parent.AddPicture(picture, new Vector2(size));

    public static Image AddPicture(this SceneObject parent, Picture? picture, Vector2 size)
    {
        var image = parent.AddChild("picture").SetSize(size.X, size.Y).Add<Image>(image =>
        {
            image.Picture = picture;
            image.CatchesTouches = false;
        });
        image.Rect.SizeDelta = size;
        return image;
    }

    /// <summary>Creates an image with an icon from <see cref="Icons"/>.</summary>
    public static Image AddIcon(this SceneObject parent, string name, float size = 32) => parent.AddPicture(Icons.Get(name), size);
}
