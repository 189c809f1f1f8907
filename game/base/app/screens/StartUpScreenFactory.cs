namespace Vantor.UI;

/// <summary>Creates the interface elements that the screens of the game's start have in common.</summary>
public static class StartUpScreenFactory
{
    public static LocalizedText GetStartUpText(string key) => new(TextTables.StartUp, key);

    /// <summary>Adds a screen of this type that fills the layer. The given action builds the screen's popup.</summary>
    public static T AddScreen<T>(this SceneObject layer, Action<T> buildScreen) where T : Component, new()
    {
        var screen = layer.AddChild(typeof(T).Name);
        screen.Rect!.FillParent();
        return screen.Add(buildScreen);
    }

    /// <summary>Adds a large icon on a disc, and a text below it.</summary>
    public static Text AddIconMessage(this SceneObject panel, string icon, LocalizedText text)
    {
        panel.AddEmblem(Icons.Get(icon));
        return panel.AddPopupMessage(text);
    }

    /// <summary>Adds a row with its own background, for elements that belong together.</summary>
    public static void AddFramedRow(this SceneObject panel, Action<SceneObject> buildContent)
    {
        var row = panel.AddRow(buildContent, Theme.SpacingS, new Insets(Theme.SpacingM, Theme.SpacingXS), "line");
        row.Add<BoxGraphic>(static shape => shape.Style = Theme.SunkenArea);
        row.CentreChildrenVertically();
    }
}
