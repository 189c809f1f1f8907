using System.Numerics;
using Engine;
using Engine.Platform;

namespace Vantor.UI.Kit;

/// <summary>Texts, numbers and pictures.</summary>
public static class Writing
{
    public static Text Text(this SceneObject parent, string content, TextStyle? style = null) =>
        parent.Child("text").Add<Text>(text => (text.Style, text.Content) = (style ?? Theme.Body, content));

    public static Text Heading(this SceneObject parent, string content) => parent.Text(content, Theme.Heading);

    public static Text Label(this SceneObject parent, string content) => parent.Text(content, Theme.Label);

    public static Text Number(this SceneObject parent, string content) => parent.Text(content, Theme.Number);

    public static Image Picture(this SceneObject parent, Picture? picture, float size) => parent.Picture(picture, new Vector2(size));

    public static Image Picture(this SceneObject parent, Picture? picture, Vector2 size)
    {
        var image = parent.Child("picture").Sized(size.X, size.Y).Add<Image>(image => (image.Picture, image.RaycastTarget) = (picture, false));
        image.Rect.SizeDelta = size;
        return image;
    }

    /// <summary>A picture from the icons of the game, by name.</summary>
    public static Image Icon(this SceneObject parent, string name, float size = 32) => parent.Picture(Icons.Get(name), size);
}
