using Vantor.DialogSystem;

namespace Vantor.Tutorial;

/// <summary>Adds the tutorial and the systems that guide the player, such as pointing effects and dialogues. They work in all scenes.</summary>
public sealed class TutorialFeature : IFeature
{
    public void AddTo(World world)
    {
        PersistentSystems.RegisterSystem(world, static owner => ObjectEffectsController.Build(owner));
        PersistentSystems.RegisterSystem(world, BuildDialogSystem);
        PersistentSystems.RegisterSystem(world, SkipTutorialButton.Build);
        PersistentSystems.RegisterSystem(world, IdleTipTrigger.AddTo);
        PersistentSystems.RegisterSystem<TutorialController>(world);
    }

    static void BuildDialogSystem(SceneObject owner)
    {
        var canvas = Canvas.Create("dialogs", PersistentSystems.DialogSortOrder, owner);
        DialogControllerSystem.Build(canvas.Object);
    }
}
