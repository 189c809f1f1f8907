namespace Vantor.UI;

/// <summary>Button of a feature that has to be unlocked first.</summary>
public class FeatureButtonUI : Component
{
    /// <summary>True if the button is unlocked as soon as the player meets the requirements.</summary>
    public bool canUnlock;
    public RequirementData[] requirementsData = [];
    public AddressableScriptableReference<RuntimePlayerStatusScriptable> runtimePlayerStatus = new();
    public SceneObject? feedbackLocked;
    public TextRequirements? feedbackLockedText;
    public GroupTransition? lockedButton;
    public GroupTransition? unlockedButton;
    public SceneObject? notice;
    public CallbackList unlockedButtonAction = new();
    public string featureName = "";

    protected override void OnStep()
    {
        if (canUnlock && unlockedButton is { hasEntered: false } && runtimePlayerStatus.Value.Data.CheckRequirements(requirementsData))
            SetUnlocked();
    }

    void SetUnlocked()
    {
        lockedButton?.DoTween(false);
        unlockedButton!.DoTween(true);
        if (!string.IsNullOrEmpty(featureName))
            Send(new OnUnlockFeature(featureName));
    }

    public void SetRequirements(RequirementData[] requirements, bool setCanUnlock)
    {
        requirementsData = requirements;
        if (requirements.Length > 0)
            feedbackLockedText?.SetTextRequirements(requirements);
        canUnlock |= setCanUnlock;
    }

    public void SetRequirements(RequirementData requirement, bool setCanUnlock) => SetRequirements([requirement], setCanUnlock);

    public void SetCanUnlock() => canUnlock = true;

    public void SetNoticeOn() => notice?.SetActive(true);

    public void SetNoticeOff() => notice?.SetActive(false);

    public void OnClickLockedButton() => feedbackLocked?.SetActive(true);

    public void OnClickUnlockedButton()
    {
        unlockedButtonAction.Invoke();
        SetNoticeOff();
    }
}
