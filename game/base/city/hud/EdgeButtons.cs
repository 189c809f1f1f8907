namespace Vantor;

/// <summary>Buttons for the edges of the city's own page.</summary>
public static class EdgeButtons
{
    const float Size = 76;

    /// <summary>A dark square with a picture and its name.</summary>
    public static Button EdgeButton(this SceneObject column, string icon, LocalizedText label, Action action)
    {
        var button = column.Pressable(Theme.ButtonOf(Style.Dark).Box with { Radius = 20 }, action, label.key, face =>
        {
            face.Icon(icon).Object.Pinned(new(0.5f, 1), new(42), new(0, -5));
            face.Text(label, Theme.OnGlass with { Size = 13 }).Object.Pinned(new(0.5f, 0), new(Size - 6, 20), new(0, 3));
        }).Heard();
        button.Object.Sized(Size, Size);
        return button;
    }
}
