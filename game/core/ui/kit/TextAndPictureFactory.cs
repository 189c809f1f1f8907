namespace Vantor.UI.Kit;

/// <summary>Creates texts and pictures.</summary>
public static class TextAndPictureFactory
{
    public static Text Text(this SceneObject parent, string content, TextStyle? style = null) =>
        parent.Child("text").Add<Text>(text =>
        {
            text.Style = style ?? Theme.Body;
            text.Content = content;
        });

    /// <summary>Sets a localized text, which changes with the player's language.</summary>
    public static Text Localized(this Text text, LocalizedText localizedText, params object?[] arguments)
    {
        var binding = text.Object.Get<TextBinding>() ?? text.Object.Add<TextBinding>(one => one.Target = text);
        binding.Set(localizedText, arguments);
        return text;
    }

    /// <summary>Creates a localized text.</summary>
    public static Text Text(this SceneObject parent, LocalizedText localizedText, TextStyle? style = null) => parent.Text("", style).Localized(localizedText);

    /// <summary>Creates the main text of a popup, with space around it.</summary>
    public static Text Message(this SceneObject panel, string content = "")
    {
        Text text = null!;
        panel.Column(column => text = column.Text(content, Theme.Message), padding: new Insets(0, Theme.SpacingXS), name: "message");
        return text;
    }

    public static Text Message(this SceneObject panel, LocalizedText localizedText) => panel.Message().Localized(localizedText);

    public static Text Heading(this SceneObject parent, string content) => parent.Text(content, Theme.Heading);

    public static Text Label(this SceneObject parent, string content) => parent.Text(content, Theme.Label);

    public static Text Number(this SceneObject parent, string content) => parent.Text(content, Theme.Number);

    public static Image Picture(this SceneObject parent, Picture? picture, float size) => parent.Picture(picture, new Vector2(size));

    public static Image Picture(this SceneObject parent, Picture? picture, Vector2 size)
    {
        var image = parent.Child("picture").SetSize(size.X, size.Y).Add<Image>(image =>
        {
            image.Picture = picture;
            image.CatchesTouches = false;
        });
        image.Rect.SizeDelta = size;
        return image;
    }

    /// <summary>Creates an image with an icon from <see cref="Icons"/>.</summary>
    public static Image Icon(this SceneObject parent, string name, float size = 32) => parent.Picture(Icons.Get(name), size);
}
