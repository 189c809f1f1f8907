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
            yield return WaitForCondition(() => costButtonList.Exists(static button => !button.IsDestroyed));

        // some steps only show on the buttons that the operation is free
        var makesOperationFree = addRequestReader;
        if (makesOperationFree)
            MakeNextUseFreeDuringStage();

        foreach (var button in costButtonList.FindAll(static button => !button.IsDestroyed))
            button.SetIsFreeButton();
        End(TriggerNextStateType.Automatic);
    }

    /// <summary>Makes the next request for the operation free of charge, if it is sent before the stage ends.</summary>
    void MakeNextUseFreeDuringStage()
    {
        // the next request gets a header that makes it free of charge
        var freeOperation = new OneTimeFreeOperation(tutorialStage.tutorialId.tutorialStageType, tutorialFreeChargeType, endpointType);
        tutorialStage.EnsureUndoAction(changedThing: endpointType, undo: RemoveUnusedHeader);
        freeOperation.MakeNextUseFree();

        // called when the stage ends; the player may not have used the operation until then
        void RemoveUnusedHeader() => EventManager.InstanceOrNull?.DispatchEvent(new TriggerWebRequestAdditionalHeaders(endpointType, extraHeaders: []));
    }
}
