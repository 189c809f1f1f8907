namespace Vantor.UI.Kit;

/// <summary>Words and numbers that mean something: what somebody says, what has grown, what is still needed.</summary>
public static class Words
{
    /// <summary>How much something has grown or shrunk.</summary>
    public static TextIconPercentage Percentage(this SceneObject parent, float width = 104)
    {
        var pill = parent.Child("percentage").Sized(width, 34);
        pill.Rect!.SizeDelta = new(width, 34);
        pill.Add<Shape>(static shape => shape.Style = Theme.Pill);
        var icon = pill.Icon("up", 24);
        icon.Object.Pinned(new(0, 0.5f), new(24), new(Theme.Gap, 0));
        var text = pill.Text("", Theme.OnGlass);
        text.Object.Filling();
        text.Rect.OffsetMin = new(34, 0);
        text.Rect.OffsetMax = new(-Theme.Gap, 0);
        return pill.Add<TextIconPercentage>(one =>
        {
            one.icon = icon;
            one.label = text;
            (one.positive, one.negative) = (one.positive with { icon = Icons.Get("up") }, one.negative with { icon = Icons.Get("down") });
        });
    }

    /// <summary>What the player still needs, each with its picture.</summary>
    public static RequirementsController Requirements(this SceneObject parent, params ReadOnlySpan<(RequirementsType Type, string Icon)> kinds)
    {
        var row = parent.Row(null, Theme.Gap, name: "requirements").Sized(height: 36);
        var views = new Dictionary<RequirementsType, RequirementView>();
        foreach (var (type, icon) in kinds)
        {
            var (view, value) = row.Amount(icon, "requirement");
            views[type] = view.Add<RequirementView>(one => one.value = value);
        }
        return row.Add<RequirementsController>(one => one.requirements = views);
    }

    /// <summary>A picture and a number in a small well, as wide as it needs to be.</summary>
    public static (SceneObject Well, Text Number) Amount(this SceneObject parent, string icon, string name)
    {
        var well = parent.Child(name).Sized(height: 36);
        well.Add<Shape>(static shape => shape.Style = Theme.Well);
        well.Add<RowGroup>(static row =>
        {
            row.Padding = new Edges(Theme.Gap, 4, Theme.Space, 4);
            row.Spacing = 6;
            row.Alignment = new(0.5f);
        });
        well.Icon(icon, 26);
        return (well, well.Text("", Theme.CardName with { Size = 17, Wraps = false }));
    }
}
