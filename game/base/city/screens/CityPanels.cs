namespace Vantor;

/// <summary>Builds parts that several screens of the city share.</summary>
public static class CityPanels
{
    public static LocalizedText CityText(string key) => new(Texts.City, key);

    /// <summary>Adds a panel at the bottom of the screen, so that the city stays visible above it.</summary>
    public static SceneObject BottomPanel(this SceneObject home, Action<SceneObject> build, Action close, float width)
    {
        var panel = home.Panel("", build, width, close: close);
        panel.Rect!.PlaceAt(new(0.5f, 0), new(width, 200), new(0, Theme.SpacingL));
        return panel;
    }

    /// <summary>Returns the title of the panel in an object, which must contain only one.</summary>
    public static Text FindTitle(SceneObject home) => home.Find("title")!.Get<Text>()!;
}
