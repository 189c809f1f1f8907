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

    /// <summary>Waits until the scene has passed an object to this step, and then starts the actions of all its objects.</summary>
    IEnumerator StartActions()
    {
        yield return WaitForCondition(() => gameObjectsTarget.Exists(static target => !target.IsDestroyed));
        foreach (var target in gameObjectsTarget.FindAll(static target => !target.IsDestroyed))
        {
            // an object has either a component that is an action, or one that contains an action
            var action = target.Get<ITutorialAction>() ?? target.Get<TutorialActionBehaviour>()?.tutorialAction;
            action?.ActiveAction();
        }

        End(TriggerNextStateType.Automatic);
    }
}
