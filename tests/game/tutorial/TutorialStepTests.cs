using Vantor.DialogSystem;
using Tests.Game.Auction;
using Tests.Game.City;

namespace Tests.Game.Tutorial;

/// <summary>Runs a tutorial that contains every type of step and effect, and checks that it leaves nothing behind.</summary>
public sealed class TutorialStepTests : AuctionGameTest
{
    static TutorialController Tutorials => GameData.Get<RuntimePlayerTutorialScriptable>().currentTutorialController!;

    /// <summary>Taps the screen again and again until the tutorial has ended.</summary>
    void TapThroughTutorial(TutorialStage tutorial)
    {
        const int MaxTaps = 80;
        var tapPosition = World.Ui.ScreenSizeInPixels * new Vector2(0.5f, 0.3f);
        for (var taps = 0; Tutorials.currentStagePlaying == tutorial.tutorialId; taps++)
        {
            Assert.True(taps < MaxTaps, $"stuck at {tutorial.currentSate}");
            World.Tap(new(tapPosition, 0));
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
        var completedSteps = new HashSet<string>();
        EventManager.Instance.AddListener<OnCompletedTutorialStep>(step => completedSteps.Add(step.indexStepName));
        var arePortraitsHidden = RecordPortraitsAtConversationEnd();

        // taps until the tutorial is completed. It has two portraits, which must both be hidden at the end of the conversation
        var tutorial = SampleTutorialPageRoutes.CreateCityTutorialStage();
        SampleTutorialPageRoutes.StartTutorialStage(tutorial);
        Assert.False(InteractionManager.Instance.InteractionEnabled);
        TapThroughTutorial(tutorial);
        Assert.True(tutorial.isCompleted);
        Assert.Equal([true, true], arePortraitsHidden);

        // all steps must have sent their event, except for the one that only contains other steps
        var stepsWithoutEvent = tutorial.tutorialStates.FindAll(step => !completedSteps.Contains(step.tutorialName));
        Assert.IsType<GroupTutorialState>(Assert.Single(stepsWithoutEvent));

        RunSeconds(1);
        AssertTutorialCleanedUp();

        // closes the question about rating the game, which has opened after the tutorial
        CloseAutomaticPopups();
        Assert.True(IsCityIdle);
    }

    /// <summary>Returns a list that says for each portrait whether it is below the screen. It is filled when a conversation ends.</summary>
    List<bool> RecordPortraitsAtConversationEnd()
    {
        var arePortraitsHidden = new List<bool>();
        EventManager.Instance.AddListener<OnDialogueClose>(_ =>
        {
            foreach (var portrait in World.Scenes.FindAll<Vantor.DialogSystem.CharacterDialogView>())
                arePortraitsHidden.Add(portrait.characterIcon.Rect.WorldBounds.Max.Y < 0);
        });
        return arePortraitsHidden;
    }

    [Fact]
    public void Tutorial_stopped_at_any_step_leaves_no_effects_or_locked_input_behind()
    {
        StartInCity();
        var stepNames = SampleTutorialPageRoutes.CreateCityTutorialStage().tutorialStates.ConvertAll(static step => step.tutorialName);
        foreach (var stepName in stepNames)
        {
            // the tutorial needs a new id each time, because the game remembers the tutorials that it has already played
            var tutorial = SampleTutorialPageRoutes.CreateCityTutorialStage();
            tutorial.tutorialId = TutorialId.Create(tutorial.tutorialId.tutorialStageType, tutorialStageSubType: stepName);
            SampleTutorialPageRoutes.StartTutorialStage(tutorial);

            // jumps to the step, and stops the tutorial there
            tutorial.SetState(stepName);
            RunSteps(20);
            Tutorials.StopTutorial();

            // closes the popups and the conversation that the step may have opened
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

        // without this component, no camera reports that it has reached its position
        World.Scenes.Find<CameraManager>()!.Enabled = false;

        // the first four steps wait for an object that nothing gives them, the other two for a camera
        TutorialStateBase[] stepsWithoutTarget =
        [
            new TruckTargetState(),
            new TutorialActionState(),
            new TutorialFreeCostButton(),
            new GameObjectState { typeGetReference = GameObjectState.TypeGetReference.WaitReference },
            new ChangeCameraTutorialState { cameraType = MyCameraType.MAP },
            new SecondaryCameraTutorialState { actionType = SecondaryCameraTutorialState.ActionType.SET_DEFAULT_CAMERA },
        ];
        foreach (var step in stepsWithoutTarget)
        {
            // plays a tutorial that consists only of this step
            var tutorial = new TutorialStage(TutorialStageType.PlayerHouse02, step.tutorialName) { tutorialStates = [step] };
            Tutorials.PlayStageForTesting(tutorial);

            // the step must give up within seven seconds, and thereby end the tutorial
            RunSeconds(7);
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

        // plays a tutorial that ends by itself
        var tutorial = SampleTutorialPageRoutes.CreateAuctionTutorialStage();
        SampleTutorialPageRoutes.StartTutorialStage(tutorial);
        RunUntil(() => tutorial.isCompleted);
        Assert.Equal(TutorialStageType.None, Player.playerTutorials.currentTutorial);

        // the tutorial has changed these two settings of the auction, and must have restored them
        Assert.False(Auction.forceBidAuction);
        Assert.False(Auction.skipInspectInitialAnimation);

        // the player must be able to play the auction to its end
        PlayUntilBackInCity();
    }

    /// <summary>The other tests play the sample tutorials to test all types of steps and effects, so no type may be missing there.</summary>
    [Fact]
    public void Sample_tutorials_use_every_step_type_and_every_effect_type()
    {
        StartInCity();

        // each of the game's own tutorials must unlock the inputs that it locks
        Assert.True(Tutorials.ValidateTutorials());

        TutorialStateBase[] sampleSteps =
        [
            .. GetAllSteps(SampleTutorialPageRoutes.CreateCityTutorialStage()),
            .. GetAllSteps(SampleTutorialPageRoutes.CreateAuctionTutorialStage()),
        ];

        // the samples don't need these two types, because the game's own tutorials use them and have other tests
        Type[] typesWithOtherTests = [typeof(PointingTutorialState), typeof(WaitUntilDoneState)];
        Assert.Empty(FindMissingTypes(sampleSteps).Except(typesWithOtherTests));

        // effects, such as the pointing hand, are settings of some steps
        var sampleEffects = sampleSteps.OfType<ObjectEffectTutorialState>()
            .SelectMany(static step => step.targetObjectsSettings.targetSettingsData)
            .SelectMany(static target => target.effectSettings);
        Assert.Empty(FindMissingTypes(sampleEffects));
    }

    /// <summary>Returns the classes with the base class <typeparamref name="T"/> of which there is no object in the list.</summary>
    static IEnumerable<Type> FindMissingTypes<T>(IEnumerable<T> samples) where T : notnull =>
        ImplementationFinder.FindImplementations<T>().Except(samples.Select(static sample => sample.GetType()));

    /// <summary>Returns the steps of a tutorial, and those of the tutorials that it contains.</summary>
    static IEnumerable<TutorialStateBase> GetAllSteps(TutorialStage tutorial)
    {
        foreach (var step in tutorial.tutorialStates)
        {
            yield return step;
            if (step is GroupTutorialState group)
                foreach (var nestedStep in GetAllSteps(group.tutorialStageTarget))
                    yield return nestedStep;
        }
    }
}
