namespace Vantor.UI;

/// <summary>Shows above a button how much it would collect.</summary>
public sealed class IncomeTooltip : Component
{
    public const float Height = 32;

    const float Icon = 24;

    public SceneObject plus = null!, nwGroup = null!, scGroup = null!;
    public Text nwValueText = null!, scValueText = null!;

    public void Fill(int nwValue, int scValue, float multiplier)
    {
        Object.SetActive(nwValue > 0 || scValue > 0);
        plus.SetActive(nwValue > 0 && scValue > 0);
        nwGroup.SetActive(nwValue > 0);
        scGroup.SetActive(scValue > 0);
        nwValueText.Content = HelperConvertAndFormat.FormatNumber((float)CollectAllRange.ApplyBonus(nwValue, multiplier));
        scValueText.Content = HelperConvertAndFormat.FormatNumber((float)CollectAllRange.ApplyBonus(scValue, multiplier));
    }

    public static IncomeTooltip Build(SceneObject column)
    {
        // the row keeps its height when it is empty
        var row = column.Child("gain").SetSize(height: Height).Row(null, Theme.SpacingXS).FillParent();
        row.Get<RowLayout>()!.StretchesChildren = false;
        row.Get<RowLayout>()!.Alignment = new(0.5f);
        return row.Add<IncomeTooltip>(tip =>
        {
            (tip.scGroup, tip.scValueText) = Amount("sc");
            tip.plus = row.Text("+", Theme.CardName with { Size = 18, Wraps = false }).Object;
            (tip.nwGroup, tip.nwValueText) = Amount("net_worth");
        });

        (SceneObject Group, Text Value) Amount(string icon)
        {
            var group = row.Row(null, 4, name: icon).CentreChildren();
            group.Icon(icon, Icon);
            return (group, group.Text("", Theme.CardName with { Size = 18, Wraps = false }));
        }
    }
}
