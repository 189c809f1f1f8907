using Tests.Game.City;

namespace Tests.Game.Auction;

/// <summary>A player who taps whatever he sees.</summary>
public sealed class WildAuctionTests : AuctionGameTest
{
    public static TheoryData<int> Seeds => [.. Enumerable.Range(1, Environment.GetEnvironmentVariable("LONG_CHECK") is null ? 1 : 10)];

    [Theory]
    [MemberData(nameof(Seeds))]
    public void However_wildly_he_taps_every_auction_ends_in_the_city(int seed)
    {
        var chance = new Random(seed);
        Begin();
        for (var auction = 0; auction < 3; auction++)
        {
            Enter();
            for (var taps = 0; taps < 250 && !IsCityFree; taps++)
            {
                Tap();
                Rest(chance.Next(1, 25));
            }
            PlayUntil(static () => IsHome, static _ => false);
            var kept = ReadServer();
            Assert.Equal((kept.playerWallet.sc, kept.playerInventory.itemsData.Count), (Player.playerWallet.sc, Items));
        }

        void Tap()
        {
            var buttons = World.Scenes.FindAll<Button>().FindAll(static button => button.IsWithinReach);
            if (chance.Next(3) == 0)
                GoBack();
            else if (buttons.Count == 0 || chance.Next(3) == 0)
                World.Tap(new(new Vector2(chance.NextSingle(), chance.NextSingle()) * World.Ui.ScreenSize, 0));
            else
                Press(buttons[chance.Next(buttons.Count)]);
        }
    }
}
