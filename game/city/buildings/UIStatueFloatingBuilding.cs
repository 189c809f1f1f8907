namespace Vantor;

/// <summary>Tells over a monument what it is called, what it is worth, and what rebuilds it.</summary>
public class UIStatueFloatingBuilding : UIBaseFloatingBuilding
{
    Text statueName = null!, networthValue = null!;
    SceneObject brokenView = null!;

    public static UIStatueFloatingBuilding Build(BuildingView statue)
    {
        Text name = null!, worth = null!, needs = null!;
        var card = CitySigns.Hang(statue.Object, statue.modelComponent?.height ?? 8).Column(column =>
        {
            name = column.Text("", Theme.Heading with { Align = TextAlign.Centre });
            column.Row(row =>
            {
                row.Icon("net_worth", 30);
                worth = row.Number("");
            }).Get<RowGroup>()!.Alignment = new(0.5f);
            needs = column.Text(CityPanels.CityText("monument_text"), Theme.Message with { Size = 20 });
        }, padding: new(20), name: "about").Pinned(new(0.5f, 0), new(440, 168));
        card.Add<FitSize>(static fit => fit.Height = true);
        card.Painted(Theme.Panel);
        return card.Add<UIStatueFloatingBuilding>(floating =>
        {
            floating.buildingView = statue;
            floating.timeAutoClose = 4;
            floating.floatingTransition = card.Appearing();
            floating.statueName = name;
            floating.networthValue = worth;
            floating.brokenView = needs.Object;
        });
    }

    public override void OpenFloating()
    {
        base.OpenFloating();
        statueName.Content = buildingView.GetBuildingLocalizedName();
        networthValue.Content = Array.Find(buildingView.GetRewards(), static reward => reward.rewardSubType == CurrencyType.NET_WORTH) is { } worth
            ? $"+{HelperConvertAndFormat.FormatNumber(worth.value)}" : "";
        brokenView.SetActive(buildingView.GetBuildingStatus() == BuildingStatus.BROKEN);
    }
}
