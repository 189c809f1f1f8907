using Vantor.DialogSystem;
using Tests.Game.City;

namespace Tests.Game.Tutorial;

/// <summary>Every step and every effect once, and what they leave behind.</summary>
public sealed class TrialLessonTests : CityGameTest
{
    static TutorialController Guide => Containers.Get<RuntimePlayerTutorialScriptable>().currentTutorialController!;

    static InputStateData Touches => Containers.Get<RuntimeInputStateScriptable>().Data;

    void TapThrough(TutorialStage stage)
    {
        for (var looks = 0; Guide.currentStagePlaying == stage.tutorialId; looks++)
        {
            Assert.True(looks < 80, $"stuck at {stage.currentSate}");
            World.Tap(new(World.Ui.ScreenSize * new Vector2(0.5f, 0.3f), 0));
            Rest(45);
        }
    }

    void AssertNothingIsLeft()
    {
        Assert.Equal((false, false, true, TutorialStageType.None), (Touches.lockInputs, Touches.lockCameraInputs, InteractionManager.Instance.InteractionEnabled, Player.playerTutorials.currentTutorial));
        Assert.Empty(World.Scenes.FindAll<ObjectEffectBase>());
        Assert.True(City.canDragBuildings);
        Assert.Null(World.Scenes.Find<DialogControllerSystem>()!.currentDialog);
    }

    [Fact]
    public void The_lesson_in_town_runs_to_its_end_and_gives_everything_back()
    {
        Begin();
        var steps = new List<string>();
        EventManager.Instance.AddListener<OnCompletedTutorialStep>(step => steps.Add(step.indexStepName));
        var stage = TrialLessons.Town();
        TrialLessons.Begin(stage);
        Assert.False(InteractionManager.Instance.InteractionEnabled);
        TapThrough(stage);
        Assert.True(stage.isCompleted);
        Assert.Equal(stage.tutorialStates.Count - 1, steps.Distinct().Count(name => stage.tutorialStates.Exists(step => step.tutorialName == name)));
        Rest(60);
        AssertNothingIsLeft();
        Assert.True(IsCityFree);
    }

    [Fact]
    public void A_lesson_that_breaks_off_at_any_step_gives_everything_back()
    {
        Begin();
        foreach (var name in TrialLessons.Town().tutorialStates.ConvertAll(static step => step.tutorialName))
        {
            var stage = TrialLessons.Town();
            stage.tutorialId = TutorialId.Create(TutorialStageType.PlayerHouse02, name);
            TrialLessons.Begin(stage);
            stage.SetState(name);
            Rest(20);
            Guide.StopTutorial();
            Send(new TriggerClosePopup(closeAllPopups: true));
            RunUntil(static () => World.Current.Scenes.Find<DialogControllerSystem>()!.currentDialog is null);
            AssertNothingIsLeft();
        }
        RunUntil(static () => IsCityFree);
    }
}
