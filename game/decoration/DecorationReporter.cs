using Vantor.Analytics.List;

namespace Vantor.Analytics;

/// <summary>Reports to analytics which statues and skins players choose.</summary>
public sealed class DecorationReporter : AnalyticsReporter
{
    protected override void SubscribeToEvents()
    {
        AddEventReport<OnSquareStatuePlacedOrRemoved>(OnSquareStatuePlacedOrRemoved);
        AddEventReport<OnSquareStatueCollect>(OnSquareStatueCollect);
        AddEventReport<OnSkinBought>(OnSkinBought);
    }

    static void OnSquareStatuePlacedOrRemoved(OnSquareStatuePlacedOrRemoved change) =>
        Report(SquareStatuePlacedOrRemoved.GetAnalytics(change.squareStatueSaveData, change.statueSquareBuilding, change.added, change.hadOtherStatue));

    static void OnSquareStatueCollect(OnSquareStatueCollect collected) =>
        Report(SquareStatueCollect.GetAnalytics(GameData.Player.id, collected.secondsToCollect));

    static void OnSkinBought(OnSkinBought bought) => Report(SkinBought.GetAnalytics(bought.settingsSkinData));
}
