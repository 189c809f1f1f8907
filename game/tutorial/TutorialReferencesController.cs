namespace Vantor.Tutorial;

/// <summary>Tells tutorial steps at which objects of a scene they must point.</summary>
public class TutorialReferencesController : Component
{
    /// <summary>If true, <see cref="DispatchReferences" /> is called each time this component is enabled.</summary>
    public bool isAwake;

    /// <summary>The objects, sorted by tutorial stage and step.</summary>
    public List<StageReferencesTutorial> stageReferences = [];

    protected override void OnEnabled()
    {
        if (isAwake)
            DispatchReferences();
    }

    /// <summary>Sends the objects to the tutorial steps. If the tutorial system doesn't exist yet, the event waits for it.</summary>
    public void DispatchReferences() => EventManager.Instance.QueueEventUntilThereIsListener(new TriggerTargetReferencesTutorial([.. stageReferences]));

    /// <summary>Adds this component to an object, so that the named steps of a tutorial stage can point at the object.</summary>
    public static void AddTo(SceneObject target, TutorialStageType stage, params List<string> stepNames) =>
        target.Add<TutorialReferencesController>(references =>
        {
            references.isAwake = true;
            references.SetReference(target, stage, stepNames);
        });

    /// <summary>Makes the named steps of a tutorial stage point at an object, once <see cref="DispatchReferences"/> is called.</summary>
    public void SetReference(SceneObject target, TutorialStageType stage, params List<string> stepNames) =>
        SetReference([new TargetReferencesSettings(target)], stage, stepNames);

    /// <summary>Makes the named steps of a tutorial stage point at these objects.</summary>
    public void SetReference(List<TargetReferencesSettings> targets, TutorialStageType stage, params List<string> stepNames)
    {
        var references = stageReferences.Find(existing => existing.tutorialStageType == stage);
        if (references is null)
        {
            references = new(stage, []);
            stageReferences.Add(references);
        }

        // replaces the objects that were set for these steps before
        references.listTargets.RemoveAll(existing => stepNames.Contains(existing.tutorialName));
        references.listTargets.AddRange(stepNames.ConvertAll(name => new TargetReferenceTutorial(name, dialogueId: "", targets)));
    }
}
