namespace Vantor;

/// <summary>Shows or hides an element by setting parameters of an animator, each after its own delay.
/// A new transition cancels changes that are still delayed.</summary>
public class AnimationTransition : BaseTransition
{
    public Animator animator = null!;
    public AnimationSettings[] animationSettings = [];

    public override void SetState(bool doEnable)
    {
        if (doEnable == hasEntered)
            return;

        hasEntered = doEnable;
        StopAllRoutines();
        foreach (var settings in animationSettings)
            SetAnimation(settings, doEnable);
    }

    public override void DoTween(bool doEnable)
    {
        if (doEnable == hasEntered)
            return;

        hasEntered = doEnable;
        StopAllRoutines();
        foreach (var settings in animationSettings)
            StartRoutine(SetAnimationLater(settings, doEnable));
    }

    IEnumerator SetAnimationLater(AnimationSettings settings, bool doEnable)
    {
        yield return new WaitSeconds(doEnable ? settings.delayEnter : settings.delayExit);
        SetAnimation(settings, doEnable);
    }

    /// <summary>Sets a parameter of the animator to its value for the shown or the hidden element.</summary>
    void SetAnimation(AnimationSettings settings, bool doEnable)
    {
        switch (settings.paramType)
        {
            case ParameterType.TRIGGER when doEnable:
                animator.SetTrigger(settings.paramName);
                break;
            case ParameterType.TRIGGER when settings.resetTrigger:
                animator.ResetTrigger(settings.paramName);
                break;
            case ParameterType.BOOL:
                animator.SetBool(settings.paramName, doEnable ? settings.boolParamValue : !settings.boolParamValue);
                break;
            case ParameterType.INTEGER:
                animator.SetInt(settings.paramName, doEnable ? settings.enterIntParamValue : settings.exitIntParamValue);
                break;
            case ParameterType.FLOAT:
                animator.SetFloat(settings.paramName, doEnable ? settings.enterFloatParamValue : settings.exitFloatParamValue);
                break;
        }
    }

    protected override void OnDisabled()
    {
        base.OnDisabled();
        animator.Reset();
    }

    public enum ParameterType
    {
        TRIGGER = 0,
        BOOL = 1,
        INTEGER = 2,
        FLOAT = 3,
    }

    /// <summary>An animator parameter, with its values for showing and hiding.</summary>
    public class AnimationSettings
    {
        public ParameterType paramType;
        public string paramName = "";

        /// <summary>For parameters of type TRIGGER: true if the trigger is reset when the element is hidden.</summary>
        public bool resetTrigger;

        public int enterIntParamValue;
        public int exitIntParamValue;

        /// <summary>For parameters of type BOOL: the value that is set when the element is shown. Hiding the element sets the opposite value.</summary>
        public bool boolParamValue = true;

        public float enterFloatParamValue;
        public float exitFloatParamValue;
        public float delayEnter;
        public float delayExit;
    }
}
