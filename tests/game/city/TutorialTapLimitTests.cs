using static Vantor.UI.UILoadingScreen;

namespace Tests.Game.City;

/// <summary>Tests that only one building can be tapped during a tutorial step, but that the player can always continue.</summary>
public sealed class TutorialTapLimitTests : CityGameTest
{
    [Fact]
    public void Only_the_allowed_building_opens_during_a_tutorial_step()
    {
        StartInCity();
        var storage = City.GetBuildingViewByType(BuildingType.DEPOSIT)!;

        // allows taps only on the storage, as a step of a tutorial does
        InteractionManager.Instance.SetEnableComponents(false);
        InteractionManager.Instance.AddAllowedObject(storage.Object);
        Send(new TriggerOnlyOpenTypeBuilding(BuildingType.DEPOSIT));
        AssertOtherTapsDoNothing();

        // the game sends a request, but loses two responses
        Proxy.NextFaults.Enqueue(FaultyProxy.Fault.NoResponse);
        Proxy.NextFaults.Enqueue(FaultyProxy.Fault.ClosedBeforeResponse);
        var request = CityMaintenanceRequests.RequestGetUpdateMaintenances();

        // meanwhile, the loading screen must block all buildings
        StepWorld(30); // RunSeconds would let the clock run faster while a response is missing
        Assert.True(World.Scenes.Find<UILoadingScreen>()!.IsShow(LoadingScreenType.MINIMAL));
        Tap(storage);
        Assert.True(IsCityIdle);

        // the request must succeed when the game repeats it
        Assert.True(WaitForTask(request).isSuccess);
        RunSeconds(1);
        AssertOtherTapsDoNothing();

        // the player must still be able to answer the question about leaving the game
        GoBack();
        var question = World.Scenes.Find<QuitGamePopup>()!;
        Assert.True(question.thisPopup.isPageEnabled);
        Press(question.Object.Find("stay")!.GetInBranch<Button>()!);
        RunSeconds(1);
        Assert.False(question.thisPopup.isPageEnabled);
        AssertOtherTapsDoNothing();

        // the storage itself must open
        Tap(storage);
        RunUntil(static () => Pages.currentPage != CityPages.Main);
    }

    /// <summary>Taps everything but the storage: another building, a lot and all buttons. None of these taps may open a page.</summary>
    void AssertOtherTapsDoNothing()
    {
        var pawnshop = City.GetBuildingViewByType(BuildingType.PAWNSHOP)!;
        var lotForSale = City.LotsView.First(static lot => !lot.unlocked);
        Tap(pawnshop);
        Tap(lotForSale);
        foreach (var button in World.Scenes.FindAll<Button>())
            Press(button);
        RunSeconds(1);
        Assert.True(IsCityIdle, $"{Pages.currentPage} {Pages.GetCurrentPopup()} is open");
    }

    void Tap(LotView lot)
    {
        HelperCore.GoToTarget(lot.Object);
        RunSeconds(2);
        World.Tap(World.Cameras.WorldToScreen(lot.Object.Position));
        StepWorld(2);
    }
}
