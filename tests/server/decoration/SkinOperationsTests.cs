using static Vantor.EndpointType;

namespace Tests.Server.Decoration;

public sealed class SkinOperationsTests : OperationsTest
{
    const string GallerySkin = "skin_gallery-lower_background-oak", FirstGalleryRoom = "intern_gallery-lower_background-room1";

    /// <summary>The place of the player's house, as requests name it.</summary>
    string HousePlacement => $"player_house-main_building-{GetBuilding("player_house_path").playerBuildingId}";

    void GiveSkins(params string[] skinIds)
    {
        var rewards = skinIds.Select(static skinId => new RewardValueDataWithString { rewardType = EnumType.SKIN, rewardSubType = skinId, value = 1 });
        Player.GiveRewards(rewards, settings, Now);
    }

    void ApplySkin(string skinConfigId, string placement) => SendRequest<GameResponseBase>(PostApplySkin, new { skinConfigId, placement });

    void RemoveSkin(string skinConfigId, string placement) => SendRequest<GameResponseBase>(PostRemoveSkin, new { skinConfigId, placement });

    /// <summary>Checks which skins are used in the city, each written as "place: skin".</summary>
    void AssertAppliedSkins(params string[] expectedSkins)
    {
        var places = Player.Get<PlayerSkinsData>().applied.SelectMany(static kind => kind.placement);
        Assert.Equal(expectedSkins, places.Select(DescribePlace));

        static string DescribePlace(SkinPlacementData place)
        {
            var skinIds = place.usedSkins.Select(static skin => skin.skinConfigId);
            return $"{place.id}: {string.Join(',', skinIds)}";
        }
    }

    [Fact]
    public void Applying_a_skin_replaces_the_old_one_and_keeps_the_net_worth()
    {
        const int harbourHouseNetWorth = 360;
        const int littleCastleNetWorth = 8000;
        const int gallerySkinNetWorth = 150;
        const int totalNetWorth = harbourHouseNetWorth + littleCastleNetWorth + gallerySkinNetWorth;

        // the player gets the little castle twice, but it counts only once
        GiveSkins("skin_harbour_house", "skin_little_castle", "skin_little_castle", GallerySkin);
        Assert.Equal(totalNetWorth, Player.Status.skinsNetworth);

        // the player changes the skin of the house several times, and the last one remains
        for (var time = 0; time < 2; time++)
        {
            ApplySkin("skin_harbour_house", HousePlacement);
            ApplySkin("skin_little_castle", HousePlacement);
            ApplySkin("skin_little_castle", HousePlacement);
        }

        AssertAppliedSkins($"{HousePlacement}: skin_little_castle");

        // removing a skin that isn't in use any more changes nothing
        ApplySkin(GallerySkin, FirstGalleryRoom);
        RemoveSkin("skin_harbour_house", HousePlacement);
        AssertAppliedSkins($"{HousePlacement}: skin_little_castle", $"{FirstGalleryRoom}: {GallerySkin}");

        // the first request removes the skin of the house, and the repeated one must change nothing
        RemoveSkin("skin_little_castle", HousePlacement);
        RemoveSkin("skin_little_castle", HousePlacement);
        AssertAppliedSkins($"{FirstGalleryRoom}: {GallerySkin}");
        Assert.Equal(totalNetWorth, Player.Status.skinsNetworth);
    }

    [Fact]
    public void Applying_a_skin_not_owned_or_in_the_wrong_place_is_refused()
    {
        GiveSkins("skin_harbour_house", "skin_winter_town", GallerySkin);

        // the player doesn't own the first skin, and the second one doesn't exist
        AssertSkinRefused("skin_little_castle", HousePlacement);
        AssertSkinRefused("skin_unheard", HousePlacement);

        // the harbour house is a skin for the player's house, and neither for its garage nor for the gallery
        var houseId = GetBuilding("player_house_path").playerBuildingId;
        var galleryId = GetBuilding("gallery_path").playerBuildingId;
        AssertSkinRefused("skin_harbour_house", $"player_house-garage-{houseId}");
        AssertSkinRefused("skin_harbour_house", $"player_house-main_building-{galleryId}");
        AssertSkinRefused("skin_harbour_house", "player_house-main_building"); // the id of the house is missing

        // the winter town is a skin for the whole city
        AssertSkinRefused("skin_winter_town", HousePlacement);

        AssertSkinRefused(GallerySkin, "intern_gallery-lower_background-room2"); // the player hasn't bought this room of the gallery
        AssertSkinRefused(GallerySkin, "intern_gallery-lower_background-room99"); // there is no such room

        // none of these requests has changed anything, and the right place is still accepted
        AssertAppliedSkins();
        ApplySkin("skin_winter_town", "city-main_city");
        AssertAppliedSkins("city-main_city: skin_winter_town");

        void AssertSkinRefused(string skinConfigId, string placement) => Assert.Throws<ApiException>(() => ApplySkin(skinConfigId, placement));
    }

    [Theory]
    [InlineData("skin_tile_garage", 7)]
    [InlineData("skin_fire_station", 18)]
    [InlineData("skin_rose_garden", 10)]
    public void Store_skin_requires_its_player_level_and_is_charged_once(string gameProductId, int level)
    {
        // the skins have prices in different currencies
        Player.Wallet.Coins = 1_000_000;
        Player.Wallet.Gems = 1000;
        Player.Wallet.socialCoin = 1000;
        var moneyBefore = GetMoney();

        // one level too low
        Player.Status.level = level - 1;
        AssertRefused(PostPurchaseStoreItem, new { gameProductId });
        Assert.Equal(moneyBefore, GetMoney());

        // the player now has the required level, and pays
        Player.Status.level = level;
        SendRequest<GameResponseBase>(PostPurchaseStoreItem, new { gameProductId });
        var moneyAfterPurchase = GetMoney();
        Assert.NotEqual(moneyBefore, moneyAfterPurchase);

        // the repeated request must not cost anything
        SendRequest<GameResponseBase>(PostPurchaseStoreItem, new { gameProductId });
        Assert.Equal(moneyAfterPurchase, GetMoney());
        Assert.Single(Player.Get<PlayerSkinsData>().unlocked);

        // the rest of the wallet also changes without a payment, because the player gets a piggy bank at these levels
        (int Coins, int Gems, int SocialCoins) GetMoney() => (Player.Wallet.Coins, Player.Wallet.Gems, Player.Wallet.socialCoin);
    }
}
