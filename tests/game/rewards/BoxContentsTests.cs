using Tests.Game.City;

namespace Tests.Game.Boxes;

public sealed class BoxContentsTests : CityGameTest
{
    [Fact]
    public void Mystery_box_info_lists_all_possible_items_and_their_chances()
    {
        StartInCity();
        AssertInfoListsItems("silver_box");

        // the popup must not show the contents of the first box any more
        AssertInfoListsItems("gold_box");
    }

    void AssertInfoListsItems(string boxId)
    {
        var content = GameData.Get<DatabaseMysteryBoxesScriptable>().GetMysteryBoxById(boxId)!.GetContent(Player.playerStatus.level);
        var possibleItems = GameData.Get<DatabaseAuctionPoolsScriptable>().GetPoolById(content.itemRewards!.poolConfigId)!.GetNormalizedProbabilities();
        Send(new TriggerMysteryBoxInfo(boxId));
        RunUntil(static () => World.Current.Scenes.Find<MysteryBoxInfoView>() is not null);
        RunSeconds(1);

        // there is a card for each item, with the rarest items first
        var cards = World.Scenes.Find<MysteryBoxInfoView>()!.Object.GetAllInBranch<UIItemCard>();
        var shownItems = cards.ConvertAll(static card => card.runtimeItemData!);
        Assert.Equal(possibleItems.Select(static entry => entry.itemConfigId).Order(), shownItems.Select(static item => item.itemConfigId).Order());
        var rarities = shownItems.ConvertAll(static item => item.Definition.rarity);
        Assert.Equal(rarities.OrderDescending(), rarities);

        // the first card shows the item's probability
        var probability = possibleItems.Single(entry => entry.itemConfigId == shownItems[0].itemConfigId).probability;
        var expectedText = HelperConvertAndFormat.FormatPercent($"{MathF.Round(probability * 100, 2)}");
        Assert.Contains(cards[0].Object.GetAllInBranch<Text>(), text => text.Content == expectedText);
        Send(new TriggerClosePopup());
        RunSteps(40);
    }
}
