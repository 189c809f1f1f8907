using Vantor.Tutorial.Requirements;

namespace Vantor.Tutorial;

/// <summary>A tutorial step that waits until one of several lists of requirements is met. Each list has its own next step.</summary>
public class WaitRequerimentsState : TutorialStateBase
{
    const float CheckIntervalSeconds = 0.05f;

    /// <summary>The lists of requirements, which are checked in turn. If there are none, the step ends immediately.</summary>
    public List<WaitRequirementsSettings> waitRequirementsSettingsList = [];

    public override void Enter()
    {
        base.Enter();
        foreach (var settings in waitRequirementsSettingsList)
        {
            settings.transition.Initialize(this);
            settings.waitRequirements.Initialize();
        }

        StartRoutine(CheckRequirementsRegularly());
    }

    IEnumerator CheckRequirementsRegularly()
    {
        if (waitRequirementsSettingsList.Count == 0)
        {
            End(TriggerNextStateType.Automatic);
            yield break;
        }

        // check one list in each interval, until the requirements of one of them are met
        var index = 0;
        while (!waitRequirementsSettingsList[index].waitRequirements.AreAllMet())
        {
            yield return new WaitSeconds(CheckIntervalSeconds);
            index = (index + 1) % waitRequirementsSettingsList.Count;
        }

        // starts the step that belongs to this list
        waitRequirementsSettingsList[index].transition.SetTransition();
    }

    /// <summary>A list of requirements, and the tutorial step that follows when all of them are met.</summary>
    public class WaitRequirementsSettings
    {
        public WaitRequirements waitRequirements = new();
        public Transition transition = new TransitionNextStep();
    }
}

/// <summary>Base class for the transition to another step when a list of requirements is met.</summary>
public abstract class Transition
{
    protected WaitRequerimentsState waitRequerimentsState { get; private set; } = null!;

    /// <summary>Called when the step that waits for the requirements starts.</summary>
    public void Initialize(WaitRequerimentsState state) => waitRequerimentsState = state;

    /// <summary>Called once, when the requirements are met. Overrides end <see cref="waitRequerimentsState"/>.</summary>
    public abstract void SetTransition();
}

/// <summary>Continues with the next step, or with the step that has a certain name.</summary>
public class TransitionNextStep : Transition
{
    /// <summary>True to go to <see cref="nextStepName"/> instead of the next step in order.</summary>
    public bool overrideStepName;
    public string nextStepName = "";

    public override void SetTransition() => waitRequerimentsState.End(TriggerNextStateType.Automatic, overrideStepName ? nextStepName : "");
}
