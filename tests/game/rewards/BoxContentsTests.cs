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

    /// <summary>Opens the popup about a mystery box, compares its item cards with the settings, and closes it.</summary>
    void AssertInfoListsItems(string boxId)
    {
        var possibleItems = GetPossibleItems(boxId);
        Send(new TriggerMysteryBoxInfo(boxId));
        RunUntil(static () => World.Current.Scenes.Find<MysteryBoxInfoView>() is not null);
        RunSeconds(1);

        // there must be a card for each possible item
        var cards = World.Scenes.Find<MysteryBoxInfoView>()!.Object.GetAllInBranch<UIItemCard>();
        var shownItems = cards.ConvertAll(static card => card.runtimeItemData!);
        var possibleIds = possibleItems.Select(static item => item.itemConfigId);
        var shownIds = shownItems.Select(static item => item.itemConfigId);
        Assert.Equal(possibleIds.Order(), shownIds.Order());

        // the rarest items must come first
        var rarities = shownItems.ConvertAll(static item => item.Definition.rarity);
        Assert.Equal(rarities.OrderDescending(), rarities);

        // the first card must show how probable its item is
        var probability = possibleItems.Single(item => item.itemConfigId == shownItems[0].itemConfigId).probability;
        var percentage = MathF.Round(probability * 100, 2);
        var expectedText = HelperConvertAndFormat.FormatPercent($"{percentage}");
        Assert.Contains(cards[0].Object.GetAllInBranch<Text>(), text => text.Content == expectedText);

        Send(new TriggerClosePopup());
        RunSteps(40);
    }

    /// <summary>Returns the items that a mystery box can contain at the player's level, with the probability of each of them.</summary>
    static List<SettingsItemProbabilityData> GetPossibleItems(string boxId)
    {
        var box = GameData.Get<DatabaseMysteryBoxesScriptable>().GetMysteryBoxById(boxId)!;
        var itemPoolId = box.GetContent(Player.playerStatus.level).itemRewards!.poolConfigId;
        return GameData.Get<DatabaseAuctionPoolsScriptable>().GetPoolById(itemPoolId)!.GetNormalizedProbabilities();
    }
}
