namespace Vantor.Tutorial;

/// <summary>Starts the <see cref="TutorialAction"/> of the objects that the scene has passed.</summary>
public class TutorialActionState : TutorialStateBase, ISetTargets
{
    List<SceneObject> gameObjectsTarget = [];

    public void SetTargets(List<TargetReferencesSettings> references) => gameObjectsTarget = references.ConvertAll(static one => one.target);

    public override void Enter()
    {
        base.Enter();
        StartRoutine(Act());
    }

    IEnumerator Act()
    {
        yield return WaitFor(() => gameObjectsTarget.Exists(static one => !one.IsDestroyed));
        foreach (var one in gameObjectsTarget.FindAll(static one => !one.IsDestroyed))
            (one.Get<ITutorialAction>() ?? one.Get<TutorialActionBehaviour>()?.tutorialAction)?.ActiveAction();
        End(TriggerNextStateType.Automatic);
    }
}
