namespace Vantor.UI;

/// <summary>What the screens of the start have in common.</summary>
public static class ScreenParts
{
    public static LocalizedText StartUpText(string key) => new(Texts.StartUp, key);

    /// <summary>An object over the whole layer for a component that opens and closes a dialog.</summary>
    public static T Screen<T>(this SceneObject layer, Action<T> fill) where T : Component, new()
    {
        var home = layer.Child(typeof(T).Name);
        home.Rect!.Stretch();
        return home.Add(fill);
    }

    /// <summary>A large picture in a disc, and below it what has happened.</summary>
    public static Text Message(this SceneObject panel, string icon, LocalizedText text)
    {
        panel.Emblem(Icons.Get(icon));
        return panel.Message(text);
    }

    /// <summary>One line of things that belong together, on a ground of its own.</summary>
    public static void Line(this SceneObject panel, Action<SceneObject> build)
    {
        var row = panel.Row(build, Theme.Space, new Edges(Theme.Room, Theme.Gap), "line");
        row.Add<Shape>(static shape => shape.Style = Theme.Well);
        var group = row.Get<RowGroup>()!;
        group.Stretches = false;
        group.Alignment = new(0, 0.5f);
    }
}
