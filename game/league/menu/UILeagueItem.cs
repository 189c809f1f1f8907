using static Vantor.HelperConvertAndFormat;

namespace Vantor.UI;

/// <summary>Shows an item's score in this week's league, with its bonus.</summary>
public class UILeagueItem : ItemInfoView
{
    const string FORMAT_NETWORTH = "{0}{1}", FORMT_NETWORTH_WITH_BONUS = "{0}<color=#8CED15>{1}</color> {2}";

    protected override void Show(RuntimeItemData item)
    {
        var league = DataContainers.Get<RuntimeLeagueScriptable>().Data;
        SetText(TextFormat.Fill(league.ItemIsValidForLeague(item) && league.ItemHasBonus(item) ? FORMT_NETWORTH_WITH_BONUS : FORMAT_NETWORTH,
            GetTextIcon(EnumIcons.NET_WORTH), league.CalculateItemNetworth(item), GetTextIcon(EnumIcons.UP)));
    }

    public static readonly PooledTemplate<ItemInfoView> Panel = new("league value", static parent =>
    {
        // the score is shown at the place where other item cards show the price
        var panel = parent.Child("league value").PinAt(new(0.5f, 0), new(ItemCardFactory.CellSize.X - 16, 20), new(0, 7));
        panel.AddBackground(Theme.Pill with { Fill = Theme.Glass.WithAlpha(1), Radius = 8 });
        var text = panel.Text("", Theme.TextOnGlass with { Size = 13, MinSize = 8 });
        text.Object.FillParent(1);
        return panel.Add<UILeagueItem>(view => view.text = text);
    });
}
