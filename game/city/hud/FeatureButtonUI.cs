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
        var isLocked = unlockedButton is { hasEntered: false };
        if (isLocked && canUnlock && runtimePlayerStatus.Value.Data.CheckRequirements(requirementsData))
            SetUnlocked();
    }

    /// <summary>Replaces the locked button by the unlocked one.</summary>
    void SetUnlocked()
    {
        lockedButton?.Hide();
        unlockedButton!.Show();
        if (!string.IsNullOrEmpty(featureName))
            Send(new OnUnlockFeature(featureName));
    }

    /// <summary>Sets what the player must have achieved to use the feature.</summary>
    /// <param name="setCanUnlock">True to unlock the button as soon as the player meets the requirements.</param>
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

    /// <summary>Shows the requirements of the locked feature for a few seconds.</summary>
    public void OnClickLockedButton() => feedbackLocked?.SetActive(true);

    public void OnClickUnlockedButton()
    {
        unlockedButtonAction.Invoke();
        SetNoticeOff();
    }
}
