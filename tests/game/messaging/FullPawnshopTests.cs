using Tests.Game.City;

namespace Tests.Game.Messaging;

/// <summary>Tests the city for some minutes while all slots of the pawnshop contain items, so that buyers come and go.</summary>
public sealed class FullPawnshopTests() : CityGameTest(SamplePlayerProgress.Full)
{
    const int PlayedMinutes = 10, MinuteOfServerRestart = 4;

    static List<PawnshopOfferData> BuyerOffers => [.. GameData.Pawnshop.playerPawnshop!.pawnshopSlots!
        .Select(static slot => slot.offer).OfType<PawnshopOfferData>().Where(static offer => offer.HasBuyer)];

    [Fact]
    public void Pawnshop_buyers_change_in_the_background_despite_a_server_restart()
    {
        StartInCity();
        RunSeconds(3);

        // from now on, records questions and loading screens, which the player would notice
        askedQuestions.Clear();
        var loadingScreenCount = 0;
        EventManager.Instance.AddListener<OnLoadingUI>(loading => loadingScreenCount += loading.showingLoadingScreens.Count);

        var seenOfferIds = new HashSet<string>();
        for (var minute = 0; minute < PlayedMinutes; minute++)
        {
            WatchBuyersForAMinute(seenOfferIds);
            OpenAndCloseNoticeBoard();
            if (minute == MinuteOfServerRestart)
            {
                // the connection also breaks during the next requests
                FailNextRequests(count: 9);
                RestartServer();
            }
        }

        // the player must not have noticed any of the requests about buyers
        Assert.Equal(0, loadingScreenCount);
        Assert.Empty(askedQuestions);

        // there must have been many buyers, and the current ones must not have left already
        Assert.InRange(seenOfferIds.Count, 15, 100);
        Assert.NotEmpty(BuyerOffers);
        Assert.All(BuyerOffers,
            static offer => Assert.True(offer.endTime > GameTimeController.GetServerCurrentTime().AddSeconds(-10), "an ended offer is still shown"));
    }

    /// <summary>
    /// Lets about a minute pass, in which the player must always be able to use the city. Adds the offers of all buyers who come to the given set.
    /// </summary>
    void WatchBuyersForAMinute(HashSet<string> seenOfferIds)
    {
        // the notice board, which the test opens after that, takes the rest of the minute
        const int WatchedSeconds = 57;
        for (var second = 0; second < WatchedSeconds; second++)
        {
            SpendOneSecond();
            seenOfferIds.UnionWith(BuyerOffers.Select(static offer => offer.offerId));
            Assert.True(IsCityIdle);
        }
    }

    /// <summary>Runs the game only for the last tenth of the second, so that the test takes less time.</summary>
    void SpendOneSecond()
    {
        Clock.Advance(TimeSpan.FromSeconds(0.9));
        RunSeconds(0.1f);
    }

    /// <summary>Opens another page, which must work while the game waits for the responses about buyers.</summary>
    void OpenAndCloseNoticeBoard()
    {
        Press("board");
        RunUntilPopupOpens(HubTasksController.PageName);
        RunSeconds(1);
        GoBackToCity();
    }
}
