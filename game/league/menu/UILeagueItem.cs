using static Vantor.HelperConvertAndFormat;

namespace Vantor.UI;

/// <summary>Shows an item's score in this week's league, with its bonus.</summary>
public class UILeagueItem : ItemInfoView
{
    const string FORMAT_NETWORTH = "{0}{1}", FORMT_NETWORTH_WITH_BONUS = "{0}<color=#8CED15>{1}</color> {2}";

    protected override void ShowItemInfo(RuntimeItemData item)
    {
        var league = GameData.League;
        var hasBonus = league.ItemIsValidForLeague(item) && league.ItemHasBonus(item);
        var textFormat = hasBonus ? FORMT_NETWORTH_WITH_BONUS : FORMAT_NETWORTH;
        SetText(TextFormat.FillPlaceholders(textFormat, GetTextIcon(EnumIcons.NET_WORTH), league.CalculateItemNetworth(item), GetTextIcon(EnumIcons.UP)));
    }

    public static readonly PooledTemplate<ItemInfoView> PanelTemplate = new("league value", static parent =>
    {
        // the score is shown at the place where other item cards show the price
        var panel = parent.AddChild("league value").PinAt(Anchor.Bottom, size: new(ItemCardFactory.SmallCardSize.X - 16, 20), offset: new(0, 7));
        panel.AddBackground(Theme.Pill with { FillColour = Theme.DarkGlass.WithAlpha(1), CornerRadius = 8 });
        var text = panel.AddEmptyText(Theme.TextOnGlass with { FontSize = 13, MinFontSize = 8 });
        text.FillParent(1);
        return panel.Add<UILeagueItem>(view => view.text = text);
    });
}
