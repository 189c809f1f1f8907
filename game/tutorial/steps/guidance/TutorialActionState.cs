namespace Vantor.Tutorial;

/// <summary>A tutorial step that starts the <see cref="TutorialAction"/> of certain objects.
/// The scene that contains these objects passes them to the step.</summary>
public class TutorialActionState : TutorialStateBase, ISetTargets
{
    List<SceneObject> gameObjectsTarget = [];

    public void SetTargets(List<TargetReferencesSettings> references) => gameObjectsTarget = references.ConvertAll(static reference => reference.target);

    public override void Enter()
    {
        base.Enter();
        StartRoutine(StartActions());
    }

    IEnumerator StartActions()
    {
        yield return WaitForCondition(() => gameObjectsTarget.Exists(static target => !target.IsDestroyed));
        foreach (var target in gameObjectsTarget.FindAll(static target => !target.IsDestroyed))
        {
            // the action is either a component of the object, or a list of callbacks
            var action = target.Get<ITutorialAction>() ?? target.Get<TutorialActionBehaviour>()?.tutorialAction;
            action?.ActiveAction();
        }

        End(TriggerNextStateType.Automatic);
    }
}
