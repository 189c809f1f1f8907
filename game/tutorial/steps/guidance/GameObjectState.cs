namespace Vantor.Tutorial;

/// <summary>A tutorial step that applies an action to objects. The objects are found by name, set in the step, or set later by a scene.</summary>
public class GameObjectState : TutorialStateBase, ISetTargets
{
    List<SceneObject>? objectsFromScene;

    /// <summary>How the step gets its objects.</summary>
    public TypeGetReference typeGetReference;
    public string[] gameObjectsName = [];
    public List<SceneObject> gameObjectsTarget = [];
    public GameObjectAction gameObjectAction = new ActiveGameObjectAction();

    public void SetTargets(List<TargetReferencesSettings> references) => objectsFromScene = references.ConvertAll(static reference => reference.target);

    public override void Enter()
    {
        base.Enter();
        StartRoutine(ApplyAction());
    }

    IEnumerator ApplyAction()
    {
        if (typeGetReference == TypeGetReference.WaitReference)
            yield return WaitForCondition(() => GetTarget() is not null);
        if (GetTarget() is { } objects)
            gameObjectAction.ActiveAction(objects);
        End(TriggerNextStateType.Automatic);
    }

    /// <summary>Returns the objects to which this tutorial step applies its action, or null if any of them doesn't exist.</summary>
    public List<SceneObject>? GetTarget()
    {
        var objects = typeGetReference switch
        {
            TypeGetReference.FindGameObject => FindObjectsByName(),
            TypeGetReference.LocalReference => gameObjectsTarget,
            TypeGetReference.WaitReference => objectsFromScene,
            _ => throw new InvalidOperationException("TypeGetReference is invalid!"),
        };

        var doAllExist = objects is not null && objects.TrueForAll(static target => target.NullIfDestroyed() is not null);
        return doAllExist ? objects : null;
    }

    /// <summary>Returns the objects with the names in <see cref="gameObjectsName"/>. The list contains null for a name that no object has.</summary>
    List<SceneObject> FindObjectsByName() => [.. gameObjectsName.Select(name => tutorialController.World.Scenes.FindObject(name)!)];

    /// <summary>
    /// FindGameObject searches for <see cref="gameObjectsName"/>, LocalReference uses <see cref="gameObjectsTarget"/>, and WaitReference waits for the objects
    /// that a scene sends.
    /// </summary>
    public enum TypeGetReference
    {
        FindGameObject = 0,
        LocalReference = 1,
        WaitReference = 2,
    }
}
