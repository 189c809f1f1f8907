namespace Vantor.UI.Kit;

/// <summary>Creates labels for values: percentages, requirements, amounts.</summary>
public static class ValueLabelFactory
{
    /// <summary>Text colours for a gain and a loss. They are light, because the label's background is dark.</summary>
    static readonly Colour gainColour = Colour.FromHex("8BE77F"), lossColour = Colour.FromHex("FF9C8F");

    /// <summary>Creates a label that shows by how many percent a value has grown or shrunk.</summary>
    public static TextIconPercentage AddPercentageLabel(this SceneObject parent, float width = 128)
    {
        const float iconSize = 28;
        var pill = parent.AddChild("percentage").SetFixedSize(width, height: 40);
        pill.Add<BoxGraphic>(static shape => shape.Style = Theme.Pill with { FillColour = Theme.DarkGlass.WithAlpha(1) });

        var icon = pill.AddIcon("up", iconSize);
        icon.PinAt(Anchor.Left, size: new(iconSize), offset: new(Theme.SpacingXS, 0));

        var text = pill.AddEmptyText(Theme.TextOnGlass with { FontSize = 22 });
        text.FillParent();
        text.Rect.OffsetMin = new(38, 0);
        text.Rect.OffsetMax = new(-Theme.SpacingXS, 0);

        return pill.Add<TextIconPercentage>(percentage =>
        {
            percentage.icon = icon;
            percentage.label = text;
            percentage.positive = new(Icons.Get("up"), gainColour);
            percentage.negative = new(Icons.Get("down"), lossColour);
        });
    }

    /// <summary>Creates a row of requirements, each with an icon and its value.</summary>
    public static RequirementsController AddRequirementLabels(this SceneObject parent, params ReadOnlySpan<(RequirementsType Type, string Icon)> icons)
    {
        var row = parent.AddRow(spacing: Theme.SpacingXS, name: "requirements").SetSize(height: 36);
        var views = new Dictionary<RequirementsType, RequirementView>();
        foreach (var (type, icon) in icons)
        {
            var (label, number) = row.AddAmountLabel(icon, "requirement");
            views[type] = label.Add<RequirementView>(view => view.value = number);
        }

        return row.Add<RequirementsController>(controller => controller.requirements = views);
    }

    /// <summary>Creates a label with an icon and a number, as wide as its content.</summary>
    public static (SceneObject Label, Text Number) AddAmountLabel(this SceneObject parent, string icon, string objectName)
    {
        var label = parent.AddChild(objectName).SetSize(height: 36);
        label.Add<BoxGraphic>(static shape => shape.Style = Theme.SunkenArea);
        label.Add<RowLayout>(static row =>
        {
            row.Padding = new Insets(Theme.SpacingXS, 4, Theme.SpacingS, 4);
            row.Spacing = 6;
            row.Alignment = Anchor.Centre;
        });

        label.AddIcon(icon, 26);
        var number = label.AddEmptyText(Theme.CardName with { FontSize = 17, Wraps = false });
        return (label, number);
    }
}
