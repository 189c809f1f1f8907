using System.Numerics;
using Engine;

namespace Vantor.UI.Kit;

/// <summary>Things that show how far something is.</summary>
public static class Gauges
{
    /// <summary>A bar that glides to its value.</summary>
    public static FillBar GlidingBar(this SceneObject parent, Colour above, Colour below, float height = 20, float width = -1, bool onGlass = false)
    {
        var fill = parent.Bar(0, above, below, height, onGlass, width);
        return fill.Object.Parent!.Add<FillBar>(bar =>
            (bar.fillBarType, bar.slicedFilledImage, bar.effectType) = (FillBarType.SlicedFilledImage, fill, FillBar.EffectType.Lerp));
    }

    /// <summary>A gliding bar with "3 of 10" on it.</summary>
    public static ValueBar ValueBar(this SceneObject parent, Colour above, Colour below, float height = 28, float width = -1)
    {
        var bar = parent.GlidingBar(above, below, height, width);
        var text = bar.Object.Text("", Theme.OnColour(15, Theme.Ink));
        text.Object.Filling();
        return bar.Object.Add<ValueBar>(value => (value.fillBar, value.text) = (bar, text));
    }

    /// <summary>A countdown with a clock before it.</summary>
    public static TimerUI Timer(this SceneObject parent, float width = 150, bool onGlass = false)
    {
        var timer = parent.Child("timer").Sized(width, 34);
        timer.Rect!.SizeDelta = new Vector2(width, 34);
        timer.Add<Shape>(shape => shape.Style = onGlass ? Theme.Pill : Theme.Well with { Radius = 17 });
        timer.Icon("clock").Object.Pinned(new(0, 0.5f), new(26), new(5, 0));
        var text = timer.Text("", onGlass ? Theme.OnGlass : Theme.CardName with { Size = 16, Wraps = false });
        text.Object.Filling();
        text.Rect.OffsetMin = new(34, 0);
        return timer.Add<TimerUI>(ui => ui.timerText = text);
    }

    /// <summary>Tabs beside each other; the selected one stands out.</summary>
    public static TabGroup Tabs(this SceneObject parent, params (string Id, string Text)[] tabs)
    {
        var row = parent.Row(null, Theme.Gap, name: "tabs");
        var group = row.Add<TabGroup>();
        foreach (var (id, text) in tabs)
            group.tabs.Add(BuildTab(row, id, text));
        return group;
    }

    /// <summary>A tab whose text is set later.</summary>
    public static readonly Template<Tab> Tab = new("tab", static parent => BuildTab(parent, "tab", ""));

    static Tab BuildTab(SceneObject row, string id, string text)
    {
        var texts = new List<Text>();
        var tab = row.Child(id).Sized(height: Theme.Finger);
        tab.Get<LayoutElement>()!.FlexibleWidth = 1;
        tab.Add<Shape>(shape => shape.Style = BoxStyle.Plain with { Fill = Colour.Clear });
        return tab.Add<Tab>(one =>
        {
            one.id = id;
            one.selectedTab = Face("selected", Theme.TabOn, Theme.OnColour(17, Theme.TealEdge));
            one.deselectedTab = Face("deselected", Theme.TabOff, Theme.CardName with { Size = 17, Colour = Theme.InkSoft });
            one.lockedTab = Face("locked", Theme.TabLocked, Theme.CardName with { Size = 17, Colour = Theme.GreyEdge });
            one.tabTexts = [.. texts];
            one.lockedTab.Icon("lock").Object.Pinned(new(1, 1), new(20), new(4, 4));
        });

        SceneObject Face(string name, BoxStyle style, TextStyle letters)
        {
            var face = tab.Child(name);
            face.Filling();
            face.ActiveSelf = false;
            face.Add<Shape>(shape => (shape.Style, shape.RaycastTarget) = (style, false));
            texts.Add(face.Text(text, letters with { Wraps = false }));
            texts[^1].Object.Filling(6);
            return face;
        }
    }
}
