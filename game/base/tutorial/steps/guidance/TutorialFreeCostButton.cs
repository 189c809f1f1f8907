namespace Vantor.Tutorial;

/// <summary>A tutorial step that makes an operation free of charge once. The operation's button then shows that it is free.</summary>
public class TutorialFreeCostButton : TutorialStateBase, ISetTargets
{
    readonly List<CostButtonUI> costButtonList = [];

    /// <summary>True to make the operation free of charge. False to only show this on its buttons.</summary>
    public bool addRequestReader = true;

    /// <summary>True to wait for the button that this tutorial step makes free of charge. False if the free operation has no button.</summary>
    public bool waitForButton = true;
    public EndpointType endpointType;
    public TutorialFreeChargeType tutorialFreeChargeType = TutorialFreeChargeType.None;

    public void SetTargets(List<TargetReferencesSettings> references) =>
        costButtonList.AddRange(references.Select(static reference => reference.target.Get<CostButtonUI>()).OfType<CostButtonUI>());

    public override void Enter()
    {
        base.Enter();
        StartRoutine(ActivateFreeUse());
    }

    IEnumerator ActivateFreeUse()
    {
        if (waitForButton)
            yield return WaitForCondition(HasButton);

        if (addRequestReader)
            AddHeaderForFreeUse();

        var existingButtons = costButtonList.FindAll(static button => !button.IsDestroyed);
        foreach (var button in existingButtons)
            button.SetIsFreeButton();
        End(TriggerNextStateType.Automatic);
    }

    bool HasButton() => costButtonList.Exists(static button => !button.IsDestroyed);

    /// <summary>Adds a header to the next request for the operation, which makes it free of charge.</summary>
    void AddHeaderForFreeUse()
    {
        // if the player doesn't use the operation, the end of the stage removes the header
        tutorialStage.EnsureUndoAction(changedThing: endpointType, undo: RemoveHeader);

        var freeOperation = new OneTimeFreeOperation(tutorialStage.tutorialId.tutorialStageType, tutorialFreeChargeType, endpointType);
        freeOperation.MakeNextUseFree();

        void RemoveHeader() => EventManager.InstanceOrNull?.DispatchEvent(new TriggerWebRequestAdditionalHeaders(endpointType, extraHeaders: []));
    }
}
