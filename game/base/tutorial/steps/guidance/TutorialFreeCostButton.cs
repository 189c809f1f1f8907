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

    bool MakesOperationFree => addRequestReader;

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

        if (MakesOperationFree)
            MakeNextUseFree();

        var existingButtons = costButtonList.FindAll(static button => !button.IsDestroyed);
        foreach (var button in existingButtons)
            button.SetIsFreeButton();
        End(TriggerNextStateType.Automatic);
    }

    bool HasButton() => costButtonList.Exists(static button => !button.IsDestroyed);

    /// <summary>Makes the operation free of charge once, until the stage ends.</summary>
    void MakeNextUseFree()
    {
        tutorialStage.EnsureUndoAction(changedThing: endpointType, undo: EndFreeUse);
        var freeOperation = new OneTimeFreeOperation(tutorialStage.tutorialId.tutorialStageType, tutorialFreeChargeType, endpointType);
        freeOperation.MakeNextUseFree();

        // a free operation has an extra header in its request, so this removes the header
        void EndFreeUse() => EventManager.InstanceOrNull?.DispatchEvent(new TriggerWebRequestAdditionalHeaders(endpointType, extraHeaders: []));
    }
}
