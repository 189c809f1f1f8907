using static Vantor.EndpointType;

namespace Tests.Server.Decoration;

public sealed class SkinOperationsTests : OperationsTest
{
    string HousePlacement => $"player_house-main_building-{GetBuilding("player_house_path").playerBuildingId}";

    void GiveSkins(params string[] skinIds) =>
        Player.GiveRewards(skinIds.Select(static skin => new RewardValueDataWithString { rewardType = EnumType.SKIN, rewardSubType = skin, value = 1 }),
            settings, Now);

    object CreateSkinRequest(string skinConfigId, string placement) => new { skinConfigId, placement };

    string[] AppliedSkins => [.. Player.Get<PlayerSkinsData>().applied.SelectMany(static kind => kind.placement)
        .Select(static place => $"{place.id}: {string.Join(',', place.usedSkins.Select(static skin => skin.skinConfigId))}")];

    [Fact]
    public void Applying_a_skin_replaces_the_old_one_and_keeps_the_net_worth()
    {
        GiveSkins("skin_harbour_house", "skin_little_castle", "skin_little_castle", "skin_gallery-lower_background-oak");
        Assert.Equal(360 + 8000 + 150, Player.Status.skinsNetworth);
        for (var time = 0; time < 2; time++)
            foreach (var skin in (string[])["skin_harbour_house", "skin_little_castle", "skin_little_castle"])
                SendRequest<GameResponseBase>(PostApplySkin, CreateSkinRequest(skin, HousePlacement));
        Assert.Equal([$"{HousePlacement}: skin_little_castle"], AppliedSkins);

        SendRequest<GameResponseBase>(PostApplySkin, CreateSkinRequest("skin_gallery-lower_background-oak", "intern_gallery-lower_background-room1"));
        SendRequest<GameResponseBase>(PostRemoveSkin, CreateSkinRequest("skin_harbour_house", HousePlacement));
        Assert.Equal(2, AppliedSkins.Length);
        for (var time = 0; time < 2; time++)
            SendRequest<GameResponseBase>(PostRemoveSkin, CreateSkinRequest("skin_little_castle", HousePlacement));
        Assert.Equal(["intern_gallery-lower_background-room1: skin_gallery-lower_background-oak"], AppliedSkins);
        Assert.Equal(360 + 8000 + 150, Player.Status.skinsNetworth);
    }

    [Fact]
    public void Applying_a_skin_not_owned_or_in_the_wrong_place_is_refused()
    {
        GiveSkins("skin_harbour_house", "skin_winter_town", "skin_gallery-lower_background-oak");
        var gallery = GetBuilding("gallery_path").playerBuildingId;
        Assert.All(
        [
            CreateSkinRequest("skin_little_castle", HousePlacement),
            CreateSkinRequest("skin_unheard", HousePlacement),
            CreateSkinRequest("skin_harbour_house", HousePlacement.Replace("main_building", "garage", StringComparison.Ordinal)),
            CreateSkinRequest("skin_harbour_house", $"player_house-main_building-{gallery}"),
            CreateSkinRequest("skin_harbour_house", "player_house-main_building"),
            CreateSkinRequest("skin_winter_town", HousePlacement),
            CreateSkinRequest("skin_gallery-lower_background-oak", "intern_gallery-lower_background-room2"),
            CreateSkinRequest("skin_gallery-lower_background-oak", "intern_gallery-lower_background-room99"),
        ], body => AssertRefused(PostApplySkin, body));
        Assert.Empty(AppliedSkins);
        SendRequest<GameResponseBase>(PostApplySkin, CreateSkinRequest("skin_winter_town", "city-main_city"));
        Assert.Equal(["city-main_city: skin_winter_town"], AppliedSkins);
    }

    [Theory]
    [InlineData("skin_tile_garage", 7)]
    [InlineData("skin_fire_station", 18)]
    [InlineData("skin_rose_garden", 10)]
    public void Store_skin_requires_its_player_level_and_is_charged_once(string gameProductId, int level)
    {
        (Player.Wallet.sc, Player.Wallet.hc, Player.Wallet.socialCoin) = (1_000_000, 1000, 1000);
        Player.Status.level = level - 1;
        AssertRefused(PostPurchaseStoreItem, new { gameProductId });
        Player.Status.level = level;
        SendRequest<GameResponseBase>(PostPurchaseStoreItem, new { gameProductId });
        var remainingMoney = (Player.Wallet.sc, Player.Wallet.hc, Player.Wallet.socialCoin);
        Assert.NotEqual((1_000_000, 1000, 1000), remainingMoney);
        SendRequest<GameResponseBase>(PostPurchaseStoreItem, new { gameProductId });
        Assert.Equal(remainingMoney, (Player.Wallet.sc, Player.Wallet.hc, Player.Wallet.socialCoin));
        Assert.Single(Player.Get<PlayerSkinsData>().unlocked);
    }
}
