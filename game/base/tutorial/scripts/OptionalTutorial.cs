using Vantor.App;
using Vantor.Tutorial.Requirements;

namespace Vantor.Tutorial;

/// <summary>
/// Creates a short, optional tutorial for a place that the player has opened himself: one sentence and one thing to do. The player can leave at any time.
/// </summary>
public sealed record OptionalTutorial(TutorialStageType Type, CharacterType Speaker, string Sentence)
{
    const float MaxSeconds = 20;
    const int MaxRepeats = 2;

    public const string FirstStep = "DragItem";

    /// <summary>Opens the place, starting in the player's city. <c>./play --page "lesson NAME"</c> uses it.</summary>
    public required Func<Task> OpenPlace { get; init; }

    /// <summary>Changes the test player's data on the server, so that the place can be opened.</summary>
    public Action<PlayerData>? Prepare { get; init; }

    /// <summary>Returns whether the player is at the place of this tutorial.</summary>
    public required Func<bool> IsHere { get; init; }

    public required TargetObject Target { get; init; }

    /// <summary>Returns the speaker, where it can change. Null to use <see cref="Speaker"/>.</summary>
    public Func<CharacterType>? GetSpeaker { get; init; }

    /// <summary>The object beside which the balloon is shown. Null to use <see cref="Target"/>.</summary>
    public TargetObject? BalloonTarget { get; init; }

    /// <summary>Where the balloon is placed on its target. Null to choose the position by itself.</summary>
    public TransformEffect? BalloonPlacement { get; init; }

    /// <summary>Places the balloon at the target's upper right corner.</summary>
    public static TransformEffect AtUpperRightCorner => new() { anchor = Vector2.One, pivot = Vector2.Zero, offset = new(2 * Theme.SpacingL) };

    /// <summary>The destination to which the glove drags the target. Null if the glove only taps.</summary>
    public TargetObject? DragDestination { get; init; }

    /// <summary>A destination that is marked by an arrow. Scenes can pass it to the step "DragItem".</summary>
    public TargetObject? ArrowTarget { get; init; }

    /// <summary>A second step that points at something else, without a text.</summary>
    public ObjectEffectTutorialState? SecondStep { get; init; }

    /// <summary>Returns whether the player has done what the tutorial asks for, if the server doesn't record it.</summary>
    public Func<bool>? IsDone { get; init; }

    /// <summary>A free use that belongs to this tutorial. The tutorial isn't completed before the player has used it.</summary>
    public FreeTutorialUse? FreeTutorialUse { get; init; }

    /// <summary>The requirements for the tutorial to start. By default no loading screen may be shown.</summary>
    public List<WaitRequirementsBase> StartRequirements { get; init; } = [new WaitRequirementNoLoadingScreen()];

    /// <summary>Returns whether the target should be visible now. Until then the tutorial waits.</summary>
    public Func<bool>? IsTargetExpected { get; init; }

    /// <summary>True if the tutorial has no time limit, and only ends when the player leaves the place.</summary>
    public bool HasNoTimeLimit { get; init; }

    static PlayerTutorialData Tutorials => DataContainers.Get<RuntimePlayerDataScriptable>().Data.playerTutorials;

    bool IsCompleted() => Tutorials.CheckTutorialHasCompleted(Type) || IsDone?.Invoke() == true;

    public TutorialStage Create()
    {
        var visitRequirement = new WaitRequirementNewVisit { isHere = IsHere };
        var firstStep = new PointingTutorialState(FirstStep, Target, IsCompleted, Speaker, Sentence,
            ends: new AnyClickTriggerSettings()) { isOptional = true, isTargetExpected = IsTargetExpected };
        firstStep.PlaceBalloon(BalloonPlacement, BalloonTarget);
        if (DragDestination is not null)
            firstStep.DragTo(DragDestination);
        if (ArrowTarget is not null)
            firstStep.targetObjectsSettings.targetSettingsData =
                [.. firstStep.targetObjectsSettings.targetSettingsData, PointingTutorialState.CreateArrow(ArrowTarget)];
        SecondStep?.isDone = IsCompleted;
        SecondStep?.isOptional = true;
        foreach (var click in SecondStep?.targetObjectsSettings.targetSettingsData
            .SelectMany(static one => one.triggersSettings).OfType<AnyClickTriggerSettings>() ?? [])
            click.ignoresDoubleTap = true;
        TutorialStage stage = null!;
        stage = new(Type)
        {
            pageRoute = new($"lesson {Type}", OpenPlace)
            {
                PreparePlayer = player =>
                {
                    player.playerTutorials.GetTutorialStageData(Type).hasComplete = false;
                    player.playerTutorials.tutorialFreeCharge.RemoveAll(one => one.ftueFreeId == FreeTutorialUse?.Kind);
                    Prepare?.Invoke(player);
                },
            },
            waitRequirements = new() { waitRequirements = [visitRequirement, .. StartRequirements] },
            tutorialStates =
            [
                firstStep,
                .. SecondStep is null ? (TutorialStateBase[])[] : [SecondStep],
                new WaitDeedState { isDone = IsCompleted },
                new CompleteTutorialState(),
            ],
            // ends the tutorial if its target never appeared, and doesn't repeat the offer of a free use that the player has ignored twice
            isPlayerAtPlace = () => IsHere() && !(stage.IsRunning ? firstStep.HasNeverShownTarget : FreeTutorialUse is { IsOpen: true } && HasBeenRepeated),
            maxSeconds = HasNoTimeLimit ? 0 : MaxSeconds,
        };
        stage.OnStageStart += _ =>
        {
            visitRequirement.Begin();
            firstStep.Balloon.characterType = GetSpeaker?.Invoke() ?? Speaker;
        };
        stage.OnStageAborted += _ =>
        {
            if (!firstStep.HasNeverShownTarget)
                CountRepeat();
        };
        return stage;
    }

    string RepeatsKey => field ??= $"lesson_heard_{DataContainers.Get<RuntimePlayerDataScriptable>().Data.id}_{Type}";

    /// <summary>True if the player has seen this tutorial twice and did something else. Then it isn't shown again.</summary>
    bool HasBeenRepeated => PlayerPrefs.GetInt(RepeatsKey) >= MaxRepeats;

    void CountRepeat()
    {
        PlayerPrefs.SetInt(RepeatsKey, PlayerPrefs.GetInt(RepeatsKey) + 1);
        if (HasBeenRepeated && FreeTutorialUse is not { IsOpen: true })
            Tutorials.SetTutorialHasCompleted([Type]).Forget();
    }
}
