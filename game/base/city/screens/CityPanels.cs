namespace Vantor;

/// <summary>What the city's own screens have in common.</summary>
public static class CityPanels
{
    public static LocalizedText CityText(string key) => new(Texts.City, key);

    /// <summary>A panel at the foot of the screen: the player still sees what it is about.</summary>
    public static SceneObject FootPanel(this SceneObject home, Action<SceneObject> build, Action close, float width)
    {
        var panel = home.Panel("", build, width, close: close);
        panel.Rect!.At(new(0.5f, 0), new(width, 200), new(0, Theme.Wide));
        return panel;
    }

    /// <summary>The title of the only panel in a branch.</summary>
    public static Text TitleOf(SceneObject home) => home.Find("title")!.Get<Text>()!;
}
