namespace Vantor.Tutorial;

/// <summary>Hands the object to which it belongs, or others, to the lessons that point at them.</summary>
public class TutorialReferencesController : Component
{
    /// <summary>Each time its object is switched on.</summary>
    public bool isAwake;
    public List<StageReferencesTutorial> stageReferences = [];

    protected override void OnEnabled()
    {
        if (isAwake)
            DispatchReferences();
    }

    /// <summary>They wait for the guide, if there is none yet.</summary>
    public void DispatchReferences() => EventManager.Instance.QueueEventUntilThereIsListener(new TriggerTargetReferencesTutorial([.. stageReferences]));

    /// <summary>Steps of these names can point at an object whenever it is there.</summary>
    public static void On(SceneObject target, TutorialStageType stage, params List<string> stepNames) => target.Add<TutorialReferencesController>(one =>
    {
        one.isAwake = true;
        one.SetReference(target, stage, stepNames);
    });

    public void SetReference(SceneObject target, TutorialStageType stage, params List<string> stepNames) => SetReference([new TargetReferencesSettings(target)], stage, stepNames);

    public void SetReference(List<TargetReferencesSettings> targets, TutorialStageType stage, params List<string> stepNames)
    {
        var references = stageReferences.Find(one => one.tutorialStageType == stage);
        if (references is null)
            stageReferences.Add(references = new(stage, []));
        references.listTargets.RemoveAll(one => stepNames.Contains(one.tutorialName));
        references.listTargets.AddRange(stepNames.ConvertAll(name => new TargetReferenceTutorial(name, "", targets)));
    }
}
