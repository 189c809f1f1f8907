using Tests.Game.City;

namespace Tests.Game.Boxes;

public sealed class BoxContentsTests : CityGameTest
{
    [Fact]
    public void Mystery_box_info_lists_all_possible_items_and_their_chances()
    {
        StartInCity();
        // opens the popup for two mystery boxes; the second time, it must not show the contents of the first box any more
        foreach (var id in (string[])["silver_box", "gold_box"])
        {
            var content = GameData.Get<DatabaseMysteryBoxesScriptable>().GetMysteryBoxById(id)!.GetContent(Player.playerStatus.level);
            var pool = GameData.Get<DatabaseAuctionPoolsScriptable>().GetPoolById(content.itemRewards!.poolConfigId)!.GetNormalizedProbabilities();
            Send(new TriggerMysteryBoxInfo(id));
            RunUntil(static () => World.Current.Scenes.Find<MysteryBoxInfoView>() is not null);
            RunSeconds(1);
            var cards = World.Scenes.Find<MysteryBoxInfoView>()!.Object.GetAllInBranch<UIItemCard>();
            Assert.Equal(pool.Select(static entry => entry.itemConfigId).Order(), cards.Select(static card => card.runtimeItemData!.itemConfigId).Order());
            Assert.Equal(cards.Select(static card => card.runtimeItemData!.Definition.rarity).OrderDescending(),
                cards.Select(static card => card.runtimeItemData!.Definition.rarity));
            var dearest = cards[0].runtimeItemData!.itemConfigId;
            var percentage = MathF.Round(pool.Single(entry => entry.itemConfigId == dearest).probability * 100, 2);
            Assert.Contains(cards[0].Object.GetAllInBranch<Text>(), text => text.Content == HelperConvertAndFormat.FormatPercent($"{percentage}"));
            Send(new TriggerClosePopup());
            RunSteps(40);
        }
    }
}
