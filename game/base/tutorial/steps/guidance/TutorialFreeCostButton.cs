namespace Vantor.Tutorial;

/// <summary>Lets the player do something for nothing, once: its button says so, and the server hears it with the request.</summary>
public class TutorialFreeCostButton : TutorialStateBase, ISetTargets
{
    readonly List<CostButtonUI> costButtonList = [];

    public bool addRequestReader = true;

    /// <summary>Else the offer stands at once, and no button tells of it.</summary>
    public bool waitsForButton = true;
    public EndpointType endpointType;
    public TutorialFreeChargeType tutorialFreeChargeType = TutorialFreeChargeType.None;

    public void SetTargets(List<TargetReferencesSettings> references) => costButtonList.AddRange(references.Select(static one => one.target.Get<CostButtonUI>()).OfType<CostButtonUI>());

    public override void Enter()
    {
        base.Enter();
        StartRoutine(Offer());
    }

    IEnumerator Offer()
    {
        if (waitsForButton)
            yield return Await(() => costButtonList.Exists(static one => !one.IsDestroyed));
        if (addRequestReader)
        {
            tutorialStage.Borrow(endpointType, () => EventManager.InstanceOrNone?.DispatchEvent(new TriggerWebRequestAdditionalHeaders(endpointType, [])));
            new FreeUse(tutorialStage.tutorialId.tutorialStageType, tutorialFreeChargeType, endpointType).Claim();
        }
        foreach (var button in costButtonList.FindAll(static one => !one.IsDestroyed))
            button.SetIsFreeButton();
        End(TriggerNextStateType.Automatic);
    }
}
