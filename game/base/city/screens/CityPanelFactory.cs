namespace Vantor;

/// <summary>Creates parts that several pages of the city use.</summary>
public static class CityPanelFactory
{
    /// <summary>Returns a text of the city's pages. It changes with the player's language.</summary>
    public static LocalizedText GetCityText(string key) => new(TextTables.City, key);

    /// <summary>Adds a panel at the bottom of the screen. The city remains visible above it.</summary>
    public static SceneObject AddBottomPanel(this SceneObject parent, Action<SceneObject> buildContent, Action onClose, float width)
    {
        var panel = parent.AddPanel("", buildContent, width, close: onClose);
        panel.Rect!.PlaceAtAnchor(new(0.5f, 0), new(width, 200), new(0, Theme.SpacingL));
        return panel;
    }

    /// <summary>Returns the title of the panel that is inside this object. There must be only one.</summary>
    public static Text GetPanelTitleLabel(SceneObject panelParent) => panelParent.Find("title")!.Get<Text>()!;
}
