using Tests.Game.City;
using Tests.Game.Net;

namespace Tests.Game.Messaging;

/// <summary>Tests the city for some minutes while all slots of the pawnshop contain items, so that buyers come and go.</summary>
public sealed class FullPawnshopTests() : CityGameTest(SamplePlayerProgress.Full)
{
    const int PlayedMinutes = 10;

    static List<PawnshopOfferData> BuyerOffers => [.. DataContainers.Get<RuntimePawnshopScriptable>().Data.playerPawnshop!.pawnshopSlots!
        .Select(static slot => slot.offer).OfType<PawnshopOfferData>().Where(static offer => offer.HasBuyer)];

    [Fact]
    public void Pawnshop_buyers_change_in_the_background_despite_a_server_restart()
    {
        StartInCity();
        RunSteps(180);
        askedQuestions.Clear();
        var (screens, met) = (0, new HashSet<string>());
        EventManager.Instance.AddListener<OnLoadingUI>(loading => screens += loading.showingLoadingScreens.Count);
        for (var minute = 0; minute < PlayedMinutes; minute++)
        {
            for (var second = 0; second < 57; second++)
            {
                Clock.Advance(TimeSpan.FromSeconds(0.9));
                RunSteps(6);
                met.UnionWith(BuyerOffers.Select(static buyer => buyer.offerId));
                Assert.True(IsCityIdle);
            }
            // opens another page, which must work while the game waits for the responses about buyers
            Press(World.Scenes.FindObject("board")!.Get<Button>()!);
            RunUntil(static () => Pages.GetCurrentPopup() == HubTasksController.PageName);
            RunSteps(60);
            GoBack();
            RunUntil(static () => IsCityIdle);
            if (minute != 4)
                continue;
            for (var request = 0; request < 9; request++)
                Proxy.NextFaults.Enqueue(FaultyProxy.Fault.ClosedBeforeResponse);
            RestartServer();
        }
        Assert.Equal((0, 0), (screens, askedQuestions.Count));
        Assert.InRange(met.Count, 15, 100);
        Assert.NotEmpty(BuyerOffers);
        Assert.All(BuyerOffers,
            static buyer => Assert.True(buyer.endTime > GameTimeController.GetServerCurrentTime().AddSeconds(-10), "an ended offer is still shown"));
    }
}
