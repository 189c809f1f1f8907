using Tests.Game.City;
using Tests.Game.Net;

namespace Tests.Game.Messaging;

/// <summary>Tests the city for some minutes while all slots of the pawnshop contain items, so that buyers come and go.</summary>
public sealed class FullCounterTests() : CityGameTest(SampleProgress.Full)
{
    const int Minutes = 10;

    static List<PawnshopOfferData> Buyers => [.. DataContainers.Get<RuntimePawnshopScriptable>().Data.playerPawnshop!.pawnshopSlots!
        .Select(static slot => slot.offer).OfType<PawnshopOfferData>().Where(static offer => offer.HasBuyer)];

    [Fact]
    public void Buyers_come_and_go_and_nobody_notices_that_the_server_was_away()
    {
        StartInCity();
        RunSteps(180);
        questions.Clear();
        var (screens, met) = (0, new HashSet<string>());
        EventManager.Instance.AddListener<OnLoadingUI>(loading => screens += loading.showingLoadingScreens.Count);
        for (var minute = 0; minute < Minutes; minute++)
        {
            for (var second = 0; second < 57; second++)
            {
                Clock.Advance(TimeSpan.FromSeconds(0.9));
                RunSteps(6);
                met.UnionWith(Buyers.Select(static buyer => buyer.offerId));
                Assert.True(IsCityFree);
            }
            // opens another page, which must work while the game waits for the responses about buyers
            Press(World.Scenes.FindObject("board")!.Get<Button>()!);
            RunUntil(static () => Pages.GetCurrentPopup() == HubTasksController.PageName);
            RunSteps(60);
            GoBack();
            RunUntil(static () => IsCityFree);
            if (minute != 4)
                continue;
            for (var request = 0; request < 9; request++)
                Proxy.Faults.Enqueue(FaultyProxy.Fault.Cut);
            RestartServer();
        }
        Assert.Equal((0, 0), (screens, questions.Count));
        Assert.InRange(met.Count, 15, 100);
        Assert.NotEmpty(Buyers);
        Assert.All(Buyers,
            static buyer => Assert.True(buyer.endTime > GameTimeController.GetServerCurrentTime().AddSeconds(-10), "somebody stands there who has gone"));
    }
}
