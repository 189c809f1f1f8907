using Vantor.App;
using Vantor.Tutorial.Requirements;

namespace Vantor.Tutorial;

/// <summary>A short tutorial for a page that the player has just opened, with one sentence and one thing to do. The player can ignore it.</summary>
/// <param name="TextKey">The key of the sentence in the texts of the tutorials.</param>
public sealed record OptionalTutorial(TutorialStageType StageType, CharacterType Speaker, string TextKey)
{
    const float MaxSeconds = 20;
    const int MaxIgnoredTimes = 2;

    public const string FirstStepName = "DragItem";

    /// <summary>Opens the page of this tutorial, starting in the player's city. Used by <c>./play --page "lesson NAME"</c>.</summary>
    public required Func<Task> OpenPage { get; init; }

    /// <summary>Changes the data of a test player on the server, so that the page of this tutorial can be opened.</summary>
    public Action<PlayerData>? PrepareTestPlayer { get; init; }

    /// <summary>Returns whether the player is on the page of this tutorial.</summary>
    public required Func<bool> IsPlayerOnTutorialPage { get; init; }

    public required TargetObject PointingTarget { get; init; }

    /// <summary>Returns the character who speaks, if it isn't always the same one. Null to use <see cref="Speaker"/>.</summary>
    public Func<CharacterType>? GetSpeaker { get; init; }

    /// <summary>The object beside which the balloon is shown. Null to use <see cref="PointingTarget"/>.</summary>
    public TargetObject? ObjectBesideBalloon { get; init; }

    /// <summary>The position of the tutorial's speech balloon, relative to the object beside it. Null to choose the position automatically.</summary>
    public TransformEffect? BalloonPlacement { get; init; }

    /// <summary>A speech balloon's position at the upper right corner of the object beside which it is shown.</summary>
    public static TransformEffect UpperRightCornerPlacement => new() { anchor = Vector2.One, pivot = Vector2.Zero, offset = new(2 * Theme.SpacingL) };

    /// <summary>The object to which the tutorial's pointing hand drags <see cref="PointingTarget"/>. Null if the hand only taps.</summary>
    public TargetObject? DragDestination { get; init; }

    /// <summary>An additional object at which an arrow points. Null for no arrow.</summary>
    public TargetObject? ArrowTarget { get; init; }

    /// <summary>An optional second step, which points at another object.</summary>
    public ObjectEffectTutorialState? SecondStep { get; init; }

    /// <summary>Returns whether the player has done what the tutorial asks for. Only needed if the server doesn't record it.</summary>
    public Func<bool>? IsDone { get; init; }

    /// <summary>An operation that is free of charge once. While it is available, the tutorial isn't marked as completed when the player ignores it.</summary>
    public OneTimeFreeOperation? FreeOperation { get; init; }

    /// <summary>The requirements that must be met before the tutorial starts. By default, it waits until no loading screen is shown.</summary>
    public List<WaitRequirementsBase> StartRequirements { get; init; } = [new WaitRequirementNoLoadingScreen()];

    /// <summary>Returns whether the object at which the tutorial points should be visible now. The tutorial waits until this function returns true.</summary>
    public Func<bool>? IsTargetExpected { get; init; }

    /// <summary>True if the tutorial has no time limit. It then ends when the player has done what it asks for, or leaves the page.</summary>
    public bool HasNoTimeLimit { get; init; }

    static PlayerTutorialData Tutorials => GameData.Player.playerTutorials;

    bool IsCompleted() => Tutorials.CheckTutorialHasCompleted(StageType) || IsDone?.Invoke() == true;

    public TutorialStage CreateStage()
    {
        var visitRequirement = new WaitRequirementPageOpened { isPlayerOnTutorialPage = IsPlayerOnTutorialPage };
        var firstStep = new PointingTutorialState(FirstStepName, PointingTarget, IsCompleted, Speaker, TextKey, endTriggers: new AnyClickTriggerSettings())
        { isOptional = true, isTargetExpected = IsTargetExpected };
        firstStep.PlaceBalloon(BalloonPlacement, ObjectBesideBalloon);
        if (DragDestination is not null)
            firstStep.DemonstrateDragTo(DragDestination);
        if (ArrowTarget is not null)
            firstStep.targetObjectsSettings.targetSettingsData =
                [.. firstStep.targetObjectsSettings.targetSettingsData, PointingTutorialState.CreateArrowSettings(ArrowTarget)];
        SecondStep?.isDone = IsCompleted;
        SecondStep?.isOptional = true;
        foreach (var click in SecondStep?.targetObjectsSettings.targetSettingsData
            .SelectMany(static settings => settings.triggersSettings).OfType<AnyClickTriggerSettings>() ?? [])
            click.ignoresDoubleTap = true;
        TutorialStage stage = null!;
        stage = new(StageType)
        {
            previewRoute = new($"lesson {StageType}", OpenPage)
            {
                PrepareTestPlayer = player =>
                {
                    player.playerTutorials.GetTutorialStageData(StageType).hasComplete = false;
                    player.playerTutorials.tutorialFreeCharge.RemoveAll(charge => charge.ftueFreeId == FreeOperation?.FreeChargeType);
                    PrepareTestPlayer?.Invoke(player);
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
            // returns false on other pages. Also stops the tutorial if the object at which it points never appeared, and doesn't start it if the player has
            // ignored it too often. Tutorials without a free operation are marked as completed in this case
            isPlayerOnPage = () => IsPlayerOnTutorialPage()
                && !(stage.IsRunning ? firstStep.HasNeverShownTarget : FreeOperation is not null && HasBeenIgnoredOften),
            maxSeconds = HasNoTimeLimit ? 0 : MaxSeconds,
        };
        stage.OnStageStart += _ =>
        {
            visitRequirement.RequireAnotherVisit();
            firstStep.BalloonSettings.characterType = GetSpeaker?.Invoke() ?? Speaker;
        };
        stage.OnStageAborted += _ =>
        {
            if (!firstStep.HasNeverShownTarget)
                CountIgnoredTutorial();
        };
        return stage;
    }

    string IgnoredTimesKey => field ??= $"lesson_heard_{GameData.Player.id}_{StageType}";

    /// <summary>True if the player has already ignored this tutorial twice. It isn't shown again then.</summary>
    bool HasBeenIgnoredOften => PlayerPrefs.GetInt(IgnoredTimesKey) >= MaxIgnoredTimes;

    void CountIgnoredTutorial()
    {
        PlayerPrefs.SetInt(IgnoredTimesKey, PlayerPrefs.GetInt(IgnoredTimesKey) + 1);
        if (HasBeenIgnoredOften && FreeOperation is not { IsAvailable: true })
            Tutorials.SetTutorialHasCompleted([StageType]).Forget();
    }
}
