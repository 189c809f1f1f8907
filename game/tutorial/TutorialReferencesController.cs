namespace Vantor.Tutorial;

/// <summary>Passes objects to tutorial steps that point at them: its own object or others.</summary>
public class TutorialReferencesController : Component
{
    /// <summary>True to pass the objects each time this component is enabled.</summary>
    public bool isAwake;
    public List<StageReferencesTutorial> stageReferences = [];

    protected override void OnEnabled()
    {
        if (isAwake)
            DispatchReferences();
    }

    /// <summary>Passes the objects to the tutorial system. If that doesn't exist yet, the event waits for it.</summary>
    public void DispatchReferences() => EventManager.Instance.QueueEventUntilThereIsListener(new TriggerTargetReferencesTutorial([.. stageReferences]));

    /// <summary>Lets the named steps of a tutorial point at the object while it is active.</summary>
    public static void On(SceneObject target, TutorialStageType stage, params List<string> stepNames) => target.Add<TutorialReferencesController>(one =>
    {
        one.isAwake = true;
        one.SetReference(target, stage, stepNames);
    });

    public void SetReference(SceneObject target, TutorialStageType stage, params List<string> stepNames) =>
        SetReference([new TargetReferencesSettings(target)], stage, stepNames);

    public void SetReference(List<TargetReferencesSettings> targets, TutorialStageType stage, params List<string> stepNames)
    {
        var references = stageReferences.Find(one => one.tutorialStageType == stage);
        if (references is null)
            stageReferences.Add(references = new(stage, []));
        references.listTargets.RemoveAll(one => stepNames.Contains(one.tutorialName));
        references.listTargets.AddRange(stepNames.ConvertAll(name => new TargetReferenceTutorial(name, "", targets)));
    }
}
