using Vantor.DialogSystem;

namespace Vantor.Tutorial;

/// <summary>Adds the tutorial and the systems that guide the player, such as pointing effects and dialogues. They work in all scenes.</summary>
public sealed class GuidanceFeature : IFeature
{
    public void AddTo(World world)
    {
        PersistentSystems.Add(world, static owner => ObjectEffectsController.Build(owner));
        PersistentSystems.Add(world, static owner => DialogControllerSystem.Build(Canvas.Create("dialogs", PersistentSystems.DialogOrder, owner).Object));
        PersistentSystems.Add(world, SkipTutorialButton.Build);
        PersistentSystems.Add(world, IdleTipsNotificationTriggerComponent.Build);
        PersistentSystems.Add<TutorialController>(world);
    }
}
