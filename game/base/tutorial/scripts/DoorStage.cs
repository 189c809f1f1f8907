using Vantor.App;
using Vantor.Tutorial.Requirements;

namespace Vantor.Tutorial;

/// <summary>A lesson behind a door that the player has opened himself: one sentence, one thing to do, and nobody is held.</summary>
public sealed record DoorStage(TutorialStageType Type, CharacterType Speaker, string Sentence)
{
    const float Seconds = 20;
    const int MostHearings = 2;

    public const string FirstStep = "DragItem";

    /// <summary>Opens the door, from the player's city on: so <c>./play --page "lesson NAME"</c> comes there.</summary>
    public required Func<Task> Door { get; init; }

    /// <summary>Changes a player on his server, so that he can go there.</summary>
    public Action<PlayerData>? Prepare { get; init; }

    /// <summary>The player stands where the lesson belongs.</summary>
    public required Func<bool> IsHere { get; init; }

    public required TargetObject At { get; init; }

    /// <summary>Where different people may stand; else always the same one speaks.</summary>
    public Func<CharacterType>? WhoSpeaks { get; init; }

    /// <summary>Where the sentence is said, if not at the deed.</summary>
    public TargetObject? SpeaksAt { get; init; }

    /// <summary>Where the balloon stands; else right above.</summary>
    public TransformEffect? Balloon { get; init; }

    /// <summary>To the right, where above lies what it is about.</summary>
    public static TransformEffect Beside => new() { anchor = Vector2.One, pivot = Vector2.Zero, offset = new(2 * Theme.Wide) };

    /// <summary>To where the glove carries it; else it taps.</summary>
    public TargetObject? To { get; init; }

    /// <summary>An arrow shows where it goes. Rooms hand such a place over for the step "DragItem".</summary>
    public TargetObject? Onto { get; init; }

    /// <summary>What is pointed at next, without a word.</summary>
    public ObjectEffectTutorialState? Then { get; init; }

    /// <summary>What proves it learnt, where the server doesn't see it.</summary>
    public Func<bool>? Deed { get; init; }

    /// <summary>What costs nothing until it has been used: before, it isn't learnt, however often somebody has heard of it.</summary>
    public FreeUse? Gift { get; init; }

    /// <summary>Only then it may begin; usually when no loading screen lies over the game.</summary>
    public List<WaitRequirementsBase> Opening { get; init; } = [new WaitRequirementScreen()];

    /// <summary>Until then it only waits.</summary>
    public Func<bool>? IsDue { get; init; }

    /// <summary>Nothing but the place ends it.</summary>
    public bool IsPatient { get; init; }

    static PlayerTutorialData Tutorials => Containers.Get<RuntimePlayerDataScriptable>().Data.playerTutorials;

    bool IsLearnt() => Tutorials.CheckTutorialHasCompleted(Type) || Deed?.Invoke() == true;

    public TutorialStage Create()
    {
        var visit = new WaitRequirementVisit { isHere = IsHere };
        var show = new Point(FirstStep, At, IsLearnt, Speaker, Sentence, ends: new AnyClickTriggerSettings()) { isOptional = true, isDue = IsDue };
        show.SpeakAt(Balloon, SpeaksAt);
        if (To is not null)
            show.To(To);
        if (Onto is not null)
            show.targetObjectsSettings.targetSettingsData = [.. show.targetObjectsSettings.targetSettingsData, Point.Arrow(Onto)];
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
            waitRequirements = new() { waitRequirements = [visit, .. Opening] },
            tutorialStates =
            [
                show,
                .. Then is null ? (TutorialStateBase[])[] : [Then],
                new WaitDeedState { isDone = IsLearnt },
                new CompleteTutorialState(),
            ],
            // where there is nothing to point at, nobody speaks
            isHere = () => IsHere() && !(stage.IsRunning ? show.HasMissed : Gift is { IsOpen: true } && IsKnown),
            secondsToStay = IsPatient ? 0 : Seconds,
        };
        stage.OnStageStart += _ =>
        {
            visit.Begin();
            show.Balloon.characterType = WhoSpeaks?.Invoke() ?? Speaker;
        };
        stage.OnStageLeft += _ =>
        {
            if (!show.HasMissed)
                CountHearing();
        };
        return stage;
    }

    string HearingsKey => field ??= $"lesson_heard_{Containers.Get<RuntimePlayerDataScriptable>().Data.id}_{Type}";

    /// <summary>Whoever has heard it twice and did something else doesn't want to hear it again.</summary>
    bool IsKnown => PlayerPrefs.GetInt(HearingsKey) >= MostHearings;

    void CountHearing()
    {
        PlayerPrefs.SetInt(HearingsKey, PlayerPrefs.GetInt(HearingsKey) + 1);
        if (IsKnown && Gift is not { IsOpen: true })
            Tutorials.SetTutorialHasCompleted([Type]).Forget();
    }
}
