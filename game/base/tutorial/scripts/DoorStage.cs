using Vantor.App;
using Vantor.Tutorial.Requirements;

namespace Vantor.Tutorial;

/// <summary>
/// Creates a short, optional tutorial for a place that the player has opened himself: one sentence and one thing to do. The player can leave at any time.
/// </summary>
public sealed record DoorStage(TutorialStageType Type, CharacterType Speaker, string Sentence)
{
    const float Seconds = 20;
    const int MostHearings = 2;

    public const string FirstStep = "DragItem";

    /// <summary>Opens the place, starting in the player's city. <c>./play --page "lesson NAME"</c> uses it.</summary>
    public required Func<Task> Door { get; init; }

    /// <summary>Changes the test player's data on the server, so that the place can be opened.</summary>
    public Action<PlayerData>? Prepare { get; init; }

    /// <summary>Returns whether the player is at the place of this tutorial.</summary>
    public required Func<bool> IsHere { get; init; }

    public required TargetObject At { get; init; }

    /// <summary>Returns the speaker, where it can change. Null to use <see cref="Speaker"/>.</summary>
    public Func<CharacterType>? WhoSpeaks { get; init; }

    /// <summary>The object beside which the balloon is shown. Null to use <see cref="At"/>.</summary>
    public TargetObject? SpeaksAt { get; init; }

    /// <summary>Where the balloon is placed on its target. Null to choose the position by itself.</summary>
    public TransformEffect? Balloon { get; init; }

    /// <summary>Places the balloon at the target's upper right corner.</summary>
    public static TransformEffect Beside => new() { anchor = Vector2.One, pivot = Vector2.Zero, offset = new(2 * Theme.Wide) };

    /// <summary>The destination to which the glove drags the target. Null if the glove only taps.</summary>
    public TargetObject? To { get; init; }

    /// <summary>A destination that is marked by an arrow. Scenes can pass it to the step "DragItem".</summary>
    public TargetObject? Onto { get; init; }

    /// <summary>A second step that points at something else, without a text.</summary>
    public ObjectEffectTutorialState? Then { get; init; }

    /// <summary>Returns whether the player has done what the tutorial asks for, if the server doesn't record it.</summary>
    public Func<bool>? Deed { get; init; }

    /// <summary>A free use that belongs to this tutorial. The tutorial isn't completed before the player has used it.</summary>
    public FreeUse? Gift { get; init; }

    /// <summary>The requirements for the tutorial to start. By default no loading screen may be shown.</summary>
    public List<WaitRequirementsBase> Opening { get; init; } = [new WaitRequirementScreen()];

    /// <summary>Returns whether the target should be visible now. Until then the tutorial waits.</summary>
    public Func<bool>? IsDue { get; init; }

    /// <summary>True if the tutorial has no time limit, and only ends when the player leaves the place.</summary>
    public bool IsPatient { get; init; }

    static PlayerTutorialData Tutorials => Containers.Get<RuntimePlayerDataScriptable>().Data.playerTutorials;

    bool IsLearnt() => Tutorials.CheckTutorialHasCompleted(Type) || Deed?.Invoke() == true;

    public TutorialStage Create()
    {
        var visitRequirement = new WaitRequirementVisit { isHere = IsHere };
        var firstStep = new Point(FirstStep, At, IsLearnt, Speaker, Sentence, ends: new AnyClickTriggerSettings()) { isOptional = true, isDue = IsDue };
        firstStep.SpeakAt(Balloon, SpeaksAt);
        if (To is not null)
            firstStep.To(To);
        if (Onto is not null)
            firstStep.targetObjectsSettings.targetSettingsData = [.. firstStep.targetObjectsSettings.targetSettingsData, Point.Arrow(Onto)];
        Then?.isDone = IsLearnt;
        Then?.isOptional = true;
        foreach (var click in Then?.targetObjectsSettings.targetSettingsData.SelectMany(static one => one.triggersSettings).OfType<AnyClickTriggerSettings>() ?? [])
            click.followsTap = true;
        TutorialStage stage = null!;
        stage = new(Type)
        {
            way = new($"lesson {Type}", Door)
            {
                Prepare = player =>
                {
                    player.playerTutorials.GetTutorialStageData(Type).hasComplete = false;
                    player.playerTutorials.tutorialFreeCharge.RemoveAll(one => one.ftueFreeId == Gift?.Kind);
                    Prepare?.Invoke(player);
                },
            },
            waitRequirements = new() { waitRequirements = [visitRequirement, .. Opening] },
            tutorialStates =
            [
                firstStep,
                .. Then is null ? (TutorialStateBase[])[] : [Then],
                new WaitDeedState { isDone = IsLearnt },
                new CompleteTutorialState(),
            ],
            // ends the tutorial if its target never appeared, and doesn't repeat the offer of a free use that the player has ignored twice
            isHere = () => IsHere() && !(stage.IsRunning ? firstStep.HasMissed : Gift is { IsOpen: true } && IsKnown),
            secondsToStay = IsPatient ? 0 : Seconds,
        };
        stage.OnStageStart += _ =>
        {
            visitRequirement.Begin();
            firstStep.Balloon.characterType = WhoSpeaks?.Invoke() ?? Speaker;
        };
        stage.OnStageLeft += _ =>
        {
            if (!firstStep.HasMissed)
                CountHearing();
        };
        return stage;
    }

    string HearingsKey => field ??= $"lesson_heard_{Containers.Get<RuntimePlayerDataScriptable>().Data.id}_{Type}";

    /// <summary>True if the player has seen this tutorial twice and did something else. Then it isn't shown again.</summary>
    bool IsKnown => PlayerPrefs.GetInt(HearingsKey) >= MostHearings;

    void CountHearing()
    {
        PlayerPrefs.SetInt(HearingsKey, PlayerPrefs.GetInt(HearingsKey) + 1);
        if (IsKnown && Gift is not { IsOpen: true })
            Tutorials.SetTutorialHasCompleted([Type]).Forget();
    }
}
