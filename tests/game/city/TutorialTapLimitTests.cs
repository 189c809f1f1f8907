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
        var guide = InteractionManager.Instance;
        guide.SetEnableComponents(false);
        guide.AddAllowedObject(storage.Object);
        Send(new TriggerOnlyOpenTypeBuilding(BuildingType.DEPOSIT));

        void NothingOpens()
        {
            Tap(City.GetBuildingViewByType(BuildingType.PAWNSHOP)!);
            Tap(City.LotsView.First(static lot => !lot.unlocked));
            foreach (var button in World.Scenes.FindAll<Button>())
                Press(button);
            StepWorld(60);
            Assert.True(IsCityIdle, $"{Pages.currentPage} {Pages.GetCurrentPopup()} is open");
        }

        NothingOpens();

        // loses two responses, so that the loading screen appears, which must block all buildings
        Proxy.NextFaults.Enqueue(FaultyProxy.Fault.NoResponse);
        Proxy.NextFaults.Enqueue(FaultyProxy.Fault.ClosedBeforeResponse);
        var request = CityMaintenanceRequests.RequestGetUpdateMaintenances();
        StepWorld(30);
        Assert.True(World.Scenes.Find<UILoadingScreen>()!.IsShow(LoadingScreenType.MINIMAL));
        Tap(storage);
        Assert.True(IsCityIdle);
        Assert.True(WaitForTask(request).isSuccess);
        RunSeconds(1);
        NothingOpens();

        // opens the question about leaving the game, which the player must still be able to answer
        GoBack();
        var question = World.Scenes.Find<QuitGamePopup>()!;
        Assert.True(question.thisPopup.isPageEnabled);
        Press(question.Object.Find("stay")!.GetInBranch<Button>()!);
        RunSeconds(1);
        Assert.False(question.thisPopup.isPageEnabled);
        NothingOpens();

        Tap(storage);
        RunUntil(static () => Pages.currentPage != CityPages.Main);
    }

    void Tap(LotView lot)
    {
        HelperCore.GoToTarget(lot.Object);
        StepWorld(120);
        World.Tap(World.Cameras.WorldToScreen(lot.Object.Position));
        StepWorld(2);
    }
}
