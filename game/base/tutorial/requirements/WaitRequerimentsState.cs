using Vantor.Tutorial.Requirements;

namespace Vantor.Tutorial;

/// <summary>A tutorial step that waits until one of several lists of requirements is met. Each list has its own next step.</summary>
public class WaitRequerimentsState : TutorialStateBase
{
    const float CheckIntervalSeconds = 0.05f;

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
        // end the step immediately if there are no requirements
        if (waitRequirementsSettingsList.Count == 0)
            End(TriggerNextStateType.Automatic);
        for (var index = 0; waitRequirementsSettingsList.Count > 0; index = (index + 1) % waitRequirementsSettingsList.Count)
        {
            if (waitRequirementsSettingsList[index].waitRequirements.CheckAllRequrementsIsComplete())
            {
                waitRequirementsSettingsList[index].transition.SetTransition();
                yield break;
            }

            yield return new WaitSeconds(CheckIntervalSeconds);
        }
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

    public void Initialize(WaitRequerimentsState state) => waitRequerimentsState = state;
    public abstract void SetTransition();
}

public class TransitionNextStep : Transition
{
    /// <summary>True to go to <see cref="nextStepName"/> instead of the next step in order.</summary>
    public bool overrideStepName;
    public string nextStepName = "";

    public override void SetTransition() => waitRequerimentsState.End(TriggerNextStateType.Automatic, overrideStepName ? nextStepName : "");
}
