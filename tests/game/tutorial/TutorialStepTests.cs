using Vantor.DialogSystem;
using Tests.Game.Auction;
using Tests.Game.City;

namespace Tests.Game.Tutorial;

/// <summary>Runs a tutorial that contains every type of step and effect, and checks that it leaves nothing behind.</summary>
public sealed class TutorialStepTests : AuctionGameTest
{
    static TutorialController Tutorials => GameData.Get<RuntimePlayerTutorialScriptable>().currentTutorialController!;

    void TapThroughTutorial(TutorialStage tutorial)
    {
        for (var looks = 0; Tutorials.currentStagePlaying == tutorial.tutorialId; looks++)
        {
            Assert.True(looks < 80, $"stuck at {tutorial.currentSate}");
            World.Tap(new(World.Ui.ScreenSizeInPixels * new Vector2(0.5f, 0.3f), 0));
            RunSteps(45);
        }
    }

    void AssertTutorialCleanedUp()
    {
        Assert.False(GameData.InputState.lockInputs);
        Assert.False(GameData.InputState.lockCameraInputs);
        Assert.True(InteractionManager.Instance.InteractionEnabled);
        Assert.Equal(TutorialStageType.None, Player.playerTutorials.currentTutorial);
        Assert.Empty(World.Scenes.FindAll<ObjectEffectBase>());
        Assert.True(City.canDragBuildings);
        Assert.Null(World.Scenes.Find<DialogControllerSystem>()!.currentDialog);
    }

    [Fact]
    public void Completed_city_tutorial_leaves_no_effects_or_locked_input_behind()
    {
        StartInCity();
        var steps = new List<string>();
        EventManager.Instance.AddListener<OnCompletedTutorialStep>(step => steps.Add(step.indexStepName));
        var hiddenSpeakers = new List<bool>();
        EventManager.Instance.AddListener<OnDialogueClose>(_ => hiddenSpeakers.AddRange(World.Scenes.FindAll<Vantor.DialogSystem.CharacterDialogView>()
            .Select(static speaker => speaker.characterIcon.Rect.WorldBounds.Max.Y < 0)));
        var tutorial = SampleTutorialPageRoutes.CreateCityTutorialStage();
        SampleTutorialPageRoutes.StartTutorialStage(tutorial);
        Assert.False(InteractionManager.Instance.InteractionEnabled);
        TapThroughTutorial(tutorial);
        Assert.True(tutorial.isCompleted);
        Assert.Equal([true, true], hiddenSpeakers);
        Assert.Equal(tutorial.tutorialStates.Count - 1, steps.Distinct().Count(name => tutorial.tutorialStates.Exists(step => step.tutorialName == name)));
        RunSeconds(1);
        AssertTutorialCleanedUp();

        // closes the question about rating the game, which has opened after the tutorial
        CloseAutomaticPopups();
        Assert.True(IsCityIdle);
    }

    [Fact]
    public void Tutorial_stopped_at_any_step_leaves_no_effects_or_locked_input_behind()
    {
        StartInCity();
        foreach (var name in SampleTutorialPageRoutes.CreateCityTutorialStage().tutorialStates.ConvertAll(static step => step.tutorialName))
        {
            var tutorial = SampleTutorialPageRoutes.CreateCityTutorialStage();
            tutorial.tutorialId = TutorialId.Create(TutorialStageType.PlayerHouse02, name);
            SampleTutorialPageRoutes.StartTutorialStage(tutorial);
            tutorial.SetState(name);
            RunSteps(20);
            Tutorials.StopTutorial();
            Send(new TriggerClosePopup(closeAllPopups: true));
            RunUntil(static () => World.Current.Scenes.Find<DialogControllerSystem>()!.currentDialog is null);
            AssertTutorialCleanedUp();
        }

        RunUntil(static () => IsCityIdle);
    }

    [Fact]
    public void Tutorial_steps_end_by_themselves_if_their_targets_are_missing()
    {
        StartInCity();
        World.Scenes.Find<CameraManager>()!.Enabled = false;
        foreach (var step in (TutorialStateBase[])
        [
            new TruckTargetState(), new TutorialActionState(), new TutorialFreeCostButton(),
            new GameObjectState { typeGetReference = GameObjectState.TypeGetReference.WaitReference },
            new ChangeCameraTutorialState { cameraType = MyCameraType.MAP },
            new SecondaryCameraTutorialState { actionType = SecondaryCameraTutorialState.ActionType.SET_DEFAULT_CAMERA },
        ])
        {
            var tutorial = new TutorialStage(TutorialStageType.PlayerHouse02, step.tutorialName) { tutorialStates = [step] };
            Tutorials.PlayStageForTesting(tutorial);
            RunSteps(7 * GameTime.StepsPerSecond);
            Assert.True(tutorial.isCompleted);
            Assert.Equal(TutorialStageType.None, Player.playerTutorials.currentTutorial);
        }
    }

    [Fact]
    public void Auction_continues_after_a_tutorial_in_it_has_ended()
    {
        StartInCity();
        RequestAuctionEntry("coast_1");
        RunUntil(static () => Pages.currentPage == AuctionPageNames.Inspect);
        var tutorial = SampleTutorialPageRoutes.CreateAuctionTutorialStage();
        SampleTutorialPageRoutes.StartTutorialStage(tutorial);
        RunUntil(() => tutorial.isCompleted);
        Assert.Equal(TutorialStageType.None, Player.playerTutorials.currentTutorial);
        Assert.False(Auction.forceBidAuction || Auction.skipInspectInitialAnimation);
        PlayUntil(static () => IsBackInCity, static _ => false);
    }

    [Fact]
    public void Sample_tutorials_use_every_step_type_and_every_effect_type()
    {
        StartInCity();
        Assert.True(Tutorials.ValidateTutorials());
        var steps = GetAllSteps(SampleTutorialPageRoutes.CreateCityTutorialStage())
            .Concat(GetAllSteps(SampleTutorialPageRoutes.CreateAuctionTutorialStage())).ToArray();
        Assert.Empty(ImplementationFinder.FindImplementations<TutorialStateBase>().Except([typeof(PointingTutorialState), typeof(WaitDeedState)])
            .Except(steps.Select(static step => step.GetType())));
        Assert.Empty(ImplementationFinder.FindImplementations<EffectSettingsBase>().Except(steps.OfType<ObjectEffectTutorialState>()
            .SelectMany(static step => step.targetObjectsSettings.targetSettingsData)
            .SelectMany(static target => target.effectSettings)
            .Select(static effect => effect.GetType())));
    }

    static IEnumerable<TutorialStateBase> GetAllSteps(TutorialStage tutorial) =>
        tutorial.tutorialStates.SelectMany(static step => step is GroupTutorialState group
            ? [step, .. GetAllSteps(group.tutorialStageTarget)]
            : (IEnumerable<TutorialStateBase>)[step]);
}
