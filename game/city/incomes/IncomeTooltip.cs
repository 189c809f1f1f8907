namespace Vantor.UI;

/// <summary>Shows above a button how much it would collect.</summary>
public sealed class IncomeTooltip : Component
{
    public const float TooltipHeight = 32;

    const float IconSize = 24;

    public SceneObject plus = null!, nwGroup = null!, scGroup = null!;
    public Text nwValueText = null!, scValueText = null!;

    /// <summary>Shows net worth and coins, both multiplied by the button's bonus. Amounts of 0 are hidden.</summary>
    /// <param name="nwValue">Net worth without the bonus.</param>
    /// <param name="scValue">Coins without the bonus.</param>
    public void Fill(int nwValue, int scValue, float multiplier)
    {
        var hasNetworth = nwValue > 0;
        var hasCoins = scValue > 0;
        Object.SetActive(hasNetworth || hasCoins);
        plus.SetActive(hasNetworth && hasCoins);
        nwGroup.SetActive(hasNetworth);
        scGroup.SetActive(hasCoins);

        var networthWithBonus = CollectAllRange.ApplyBonus(nwValue, multiplier);
        var coinsWithBonus = CollectAllRange.ApplyBonus(scValue, multiplier);
        nwValueText.Content = HelperConvertAndFormat.FormatNumber((float)networthWithBonus);
        scValueText.Content = HelperConvertAndFormat.FormatNumber((float)coinsWithBonus);
    }

    /// <summary>Adds a row for two amounts: coins + net worth.</summary>
    public static IncomeTooltip Build(SceneObject column)
    {
        // keeps its height when the row in it is hidden
        var area = column.AddChild("gain").SetSize(height: TooltipHeight);
        var row = area.AddRow(spacing: Theme.SpacingXS).FillParent();
        row.AlignChildren(Anchor.Centre);
        return row.Add<IncomeTooltip>(amounts =>
        {
            (amounts.scGroup, amounts.scValueText) = AddAmount(row, icon: "sc");
            amounts.plus = row.AddText("+", Theme.CardName with { FontSize = 18, Wraps = false }).Object;
            (amounts.nwGroup, amounts.nwValueText) = AddAmount(row, icon: "net_worth");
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
