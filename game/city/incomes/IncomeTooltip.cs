namespace Vantor.UI;

/// <summary>Shows above a button how much it would collect.</summary>
public sealed class IncomeTooltip : Component
{
    public const float TooltipHeight = 32;

    const float IconSize = 24;

    public SceneObject plus = null!, nwGroup = null!, scGroup = null!;
    public Text nwValueText = null!, scValueText = null!;

    /// <summary>Shows net worth and coins, both multiplied by the bonus of the button below. Amounts of 0 are hidden.</summary>
    public void Fill(int nwValue, int scValue, float multiplier)
    {
        var hasNetworth = nwValue > 0;
        var hasCoins = scValue > 0;
        Object.SetActive(hasNetworth || hasCoins);
        plus.SetActive(hasNetworth && hasCoins);
        nwGroup.SetActive(hasNetworth);
        scGroup.SetActive(hasCoins);

        nwValueText.Content = HelperConvertAndFormat.FormatNumber((float)CollectAllRange.ApplyBonus(nwValue, multiplier));
        scValueText.Content = HelperConvertAndFormat.FormatNumber((float)CollectAllRange.ApplyBonus(scValue, multiplier));
    }

    public static IncomeTooltip Build(SceneObject column)
    {
        // the row with the amounts has a fixed height, which it keeps when it is empty
        var row = column.AddChild("gain").SetSize(height: TooltipHeight).AddRow(spacing: Theme.SpacingXS).FillParent();
        row.AlignChildren(Anchor.Centre);
        return row.Add<IncomeTooltip>(tip =>
        {
            (tip.scGroup, tip.scValueText) = AddAmount(row, "sc");
            tip.plus = row.AddText("+", Theme.CardName with { FontSize = 18, Wraps = false }).Object;
            (tip.nwGroup, tip.nwValueText) = AddAmount(row, "net_worth");
        });
    }

    static (SceneObject Group, Text Value) AddAmount(SceneObject row, string icon)
    {
        var group = row.AddRow(spacing: 4, name: icon).CentreChildrenVertically();
        group.AddIcon(icon, IconSize);
        var value = group.AddEmptyText(Theme.CardName with { FontSize = 18, Wraps = false });
        return (group, value);
    }
}
