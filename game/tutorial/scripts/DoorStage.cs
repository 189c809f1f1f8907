using Vantor.Tutorial.Requirements;

namespace Vantor.Tutorial;

/// <summary>A lesson behind a door that the player has opened himself: one sentence, one thing to do, and nobody is held.</summary>
public static class DoorStage
{
    const float Seconds = 20;
    const int MostHearings = 2;

    static PlayerTutorialData Tutorials => Containers.Get<RuntimePlayerDataScriptable>().Data.playerTutorials;

    /// <param name="isHere">The player stands where the lesson belongs. Asked in every frame.</param>
    /// <param name="deed">What proves it learnt, where the server doesn't see it.</param>
    public static TutorialStage Create(TutorialStageType type, Func<bool> isHere, TargetObject at, CharacterType speaker, string sentence, Func<bool>? deed = null, params TutorialStateBase[] before)
    {
        var visit = new WaitRequirementVisit { isHere = isHere };
        bool IsLearnt() => Tutorials.CheckTutorialHasCompleted(type) || deed?.Invoke() == true;
        var stage = new TutorialStage(type)
        {
            waitRequirements = new() { waitRequirements = [visit, new WaitRequirementScreen()] },
            tutorialStates =
            [
                .. before,
                new Point("Show", at, IsLearnt, speaker, sentence, ends: new AnyClickTriggerSettings()) { isOptional = true },
                new WaitDeedState { isDone = IsLearnt },
                new CompleteTutorialState(),
            ],
            isHere = isHere,
            secondsToStay = Seconds,
        };
        stage.OnStageStart += _ => visit.Begin();
        stage.OnStageLeft += _ => CountHearing(type);
        return stage;
    }

    /// <summary>Whoever has heard it twice and did something else doesn't want to hear it again.</summary>
    static void CountHearing(TutorialStageType type)
    {
        var key = $"lesson_heard_{type}";
        var hearings = PlayerPrefs.GetInt(key) + 1;
        PlayerPrefs.SetInt(key, hearings);
        if (hearings >= MostHearings)
            Tutorials.SetTutorialHasCompleted([type]).Forget();
    }
}
