using Vantor.App;
using Vantor.Tutorial.Requirements;

namespace Vantor.Tutorial;

/// <summary>A short tutorial for a page that the player has just opened, with one sentence and one thing to do. The player can ignore it.</summary>
/// <param name="TextKey">The key of the sentence in the texts of the tutorials.</param>
public sealed record OptionalTutorial(TutorialStageType StageType, CharacterType Speaker, string TextKey)
{
    /// <summary>The seconds after which a tutorial ends if the player ignores it.</summary>
    const float MaxSeconds = 20;

    /// <summary>The number of times after which an ignored tutorial isn't shown again.</summary>
    const int MaxIgnoredTimes = 2;

    /// <summary>The name of the first step. Scenes use it to pass objects to this step.</summary>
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

    /// <summary>The key under which this device stores how often the player has ignored this tutorial.</summary>
    string IgnoredTimesKey => field ??= $"lesson_heard_{GameData.Player.id}_{StageType}";

    /// <summary>True if the player has already ignored this tutorial twice. It isn't shown again then.</summary>
    bool HasBeenIgnoredOften => PlayerPrefs.GetInt(IgnoredTimesKey) >= MaxIgnoredTimes;

    /// <summary>
    /// True if the player has ignored this tutorial often enough, but it isn't marked as completed, so that its free operation stays available.
    /// </summary>
    bool IsOnlyOpenForFreeOperation => FreeOperation is not null && HasBeenIgnoredOften;

    bool IsCompleted() => Tutorials.CheckTutorialHasCompleted(StageType) || IsDone?.Invoke() == true;

    /// <summary>Creates the tutorial stage from these settings. Called once for each tutorial.</summary>
    public TutorialStage CreateStage()
    {
        // the tutorial starts at most once in each visit to its page
        var visitRequirement = new WaitRequirementPageOpened { isPlayerOnTutorialPage = IsPlayerOnTutorialPage };
        var firstStep = CreateFirstStep();
        var stage = new TutorialStage(StageType)
        {
            previewRoute = CreatePreviewRoute(),
            waitRequirements = new() { waitRequirements = [visitRequirement, .. StartRequirements] },
            tutorialStates = CreateSteps(firstStep),
            maxSeconds = HasNoTimeLimit ? 0 : MaxSeconds,
        };
        stage.canPlay = () => CanStartOrContinue(stage, firstStep);
        stage.OnStageStart += _ => visitRequirement.RequireAnotherVisit();
        stage.OnStageStart += _ => ChooseSpeaker(firstStep);
        stage.OnStageAborted += _ => CountIfIgnored(firstStep);
        return stage;
    }

    void ChooseSpeaker(PointingTutorialState firstStep) => firstStep.BalloonSettings.characterType = GetSpeaker?.Invoke() ?? Speaker;

    List<TutorialStateBase> CreateSteps(PointingTutorialState firstStep)
    {
        List<TutorialStateBase> steps = [firstStep];
        if (SecondStep is not null)
        {
            PrepareSecondStep(SecondStep);
            steps.Add(SecondStep);
        }

        // any tap ends the steps above, but the tutorial waits until the player has done what it asks for
        steps.Add(new WaitUntilDoneState { isDone = IsCompleted });
        steps.Add(new CompleteTutorialState());
        return steps;
    }

    /// <summary>Creates the step that shows the sentence and points at <see cref="PointingTarget"/>, until the player taps anywhere.</summary>
    PointingTutorialState CreateFirstStep()
    {
        var step = new PointingTutorialState(
            FirstStepName, PointingTarget, IsCompleted, Speaker, TextKey, endTriggers: new AnyClickTriggerSettings())
        {
            isSkippedWithoutTarget = true,
            isTargetExpected = IsTargetExpected,
        };
        step.PlaceBalloon(BalloonPlacement, ObjectBesideBalloon);
        if (DragDestination is not null)
            step.DemonstrateDragTo(DragDestination);
        if (ArrowTarget is not null)
            step.AddArrow(ArrowTarget);
        return step;
    }

    void PrepareSecondStep(ObjectEffectTutorialState step)
    {
        step.isDone = IsCompleted;
        step.isSkippedWithoutTarget = true;

        // a tap ends the first step, and the second tap of a double tap must not end this one, too
        var triggers = step.targetObjectsSettings.targetSettingsData.SelectMany(static target => target.triggersSettings);
        foreach (var clickTrigger in triggers.OfType<AnyClickTriggerSettings>())
            clickTrigger.ignoresDoubleTap = true;
    }

    /// <summary>Creates the route to this tutorial. Its test player hasn't completed the tutorial yet, and can still use the free operation.</summary>
    PageRoute CreatePreviewRoute()
    {
        return new($"lesson {StageType}", OpenPage) { PrepareTestPlayer = MakeTutorialPlayable };

        void MakeTutorialPlayable(PlayerData player)
        {
            player.playerTutorials.GetTutorialStageData(StageType).hasComplete = false;

            // tutorialFreeCharge contains the operations that were already used for free, so a removed operation is free again
            player.playerTutorials.tutorialFreeCharge.RemoveAll(usedOperation => usedOperation.ftueFreeId == FreeOperation?.FreeChargeType);
            PrepareTestPlayer?.Invoke(player);
        }
    }

    /// <summary>Returns whether the tutorial can start now or, if it is already running, whether it can continue.</summary>
    bool CanStartOrContinue(TutorialStage stage, PointingTutorialState firstStep)
    {
        if (!IsPlayerOnTutorialPage())
            return false;

        // stop the tutorial if the object at which it points never appeared
        if (stage.IsRunning)
            return !firstStep.HasEndedWithoutTarget;

        // the player has already ignored such a tutorial often enough
        return !IsOnlyOpenForFreeOperation;
    }

    /// <summary>Counts how often the player has ignored the tutorial. When this has happened often enough, marks it as completed.</summary>
    void CountIfIgnored(PointingTutorialState firstStep)
    {
        // the player can't have ignored a tutorial that was never visible
        if (firstStep.HasEndedWithoutTarget)
            return;

        PlayerPrefs.SetInt(IgnoredTimesKey, PlayerPrefs.GetInt(IgnoredTimesKey) + 1);

        // completing the tutorial would take away the free operation, so the tutorial stays open until this is used
        var isFreeOperationLeft = FreeOperation is { IsAvailable: true };
        if (HasBeenIgnoredOften && !isFreeOperationLeft)
            Tutorials.SetTutorialHasCompleted([StageType]).Forget();
    }
}
