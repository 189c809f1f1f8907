using Tests.Game.City;

namespace Tests.Game.Auction;

/// <summary>Taps random buttons in each type of auction. Every auction must still end in the city.</summary>
public sealed class RandomAuctionTapsTests() : AuctionGameTest(SamplePlayerProgress.Middle)
{
    static readonly string[] auctionIds = ["coast_1", "guess_1", "bid_or_pass_1", "dutch_1", "lost_temple_1"];

    /// <summary>The seeds of the random taps: usually only one, but ten if the environment variable LONG_CHECK is set.</summary>
    public static TheoryData<int> Seeds => [.. Enumerable.Range(1, Environment.GetEnvironmentVariable("LONG_CHECK") is null ? 1 : 10)];

    [Theory]
    [MemberData(nameof(Seeds))]
    public void Every_auction_type_ends_in_the_city_after_random_taps(int seed)
    {
        var random = new Random(seed);

        // the player hasn't completed the tutorials, so they can interrupt the auctions
        StartInCityWith(ResetTutorials);
        foreach (var auctionId in auctionIds)
        {
            GiveMoneyAndEnergy();
            EnterAuction(auctionId);

            // taps until the auction is over, but not more than 250 times
            for (var taps = 0; taps < 250 && !IsCityIdle; taps++)
            {
                TapAtRandom(random);
                RunSteps(random.Next(1, 25));
            }

            // plays the rest of the auction; the game and the server must then have the same data
            PlayUntilBackInCity();
            RunUntil(static () => !AuctionReportSender.HasUnsentReport);
            RunSteps(100);
            Assert.Equal(DescribeResult(ServerPlayer), DescribeResult(Player));

            // names the auction, so that a failure shows in which one the game and the server disagree
            string DescribeResult(PlayerData player) =>
                $"{auctionId}: {player.playerWallet.Coins} coins, {player.playerWallet.Gems} gems, {player.playerInventory.itemsData.Count} items";
        }
    }

    /// <summary>Presses the back key, a random button or a random point of the screen.</summary>
    void TapAtRandom(Random random)
    {
        var usesBackKey = random.Next(3) == 0;
        if (usesBackKey)
        {
            GoBack();
            return;
        }

        var buttons = World.Scenes.FindAll<Button>().FindAll(static button => button.CanBeTapped);
        var hitsButton = buttons.Count > 0 && random.Next(3) != 0;
        if (hitsButton)
            Press(buttons[random.Next(buttons.Count)]);
        else
            World.TapAt(new Vector2(random.NextSingle(), random.NextSingle()) * World.Ui.ScreenSizeInPixels);
    }
}
