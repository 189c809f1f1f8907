namespace Vantor.Tutorial;

/// <summary>Makes an operation free of charge once. Its button shows that, and the next request tells the server.</summary>
public class TutorialFreeCostButton : TutorialStateBase, ISetTargets
{
    readonly List<CostButtonUI> costButtonList = [];

    public bool addRequestReader = true;

    /// <summary>True to wait for the button that shows the free use. False if there is no such button.</summary>
    public bool waitForButton = true;
    public EndpointType endpointType;
    public TutorialFreeChargeType tutorialFreeChargeType = TutorialFreeChargeType.None;

    public void SetTargets(List<TargetReferencesSettings> references) =>
        costButtonList.AddRange(references.Select(static one => one.target.Get<CostButtonUI>()).OfType<CostButtonUI>());

    public override void Enter()
    {
        base.Enter();
        StartRoutine(ActivateFreeUse());
    }

    IEnumerator ActivateFreeUse()
    {
        if (waitForButton)
            yield return WaitFor(() => costButtonList.Exists(static one => !one.IsDestroyed));
        if (addRequestReader)
        {
            tutorialStage.AddUndoAction(endpointType,
                () => EventManager.InstanceOrNull?.DispatchEvent(new TriggerWebRequestAdditionalHeaders(endpointType, [])));
            new FreeTutorialUse(tutorialStage.tutorialId.tutorialStageType, tutorialFreeChargeType, endpointType).Claim();
        }
        foreach (var button in costButtonList.FindAll(static one => !one.IsDestroyed))
            button.SetIsFreeButton();
        End(TriggerNextStateType.Automatic);
    }
}
