using Vantor.DialogSystem;

namespace Vantor.Tutorial;

/// <summary>Adds the tutorial and the systems that guide the player, such as pointing effects and dialogues. They work in all scenes.</summary>
public sealed class TutorialFeature : IFeature
{
    public void AddTo(World world)
    {
        PersistentSystems.RegisterSystem(world, static owner => ObjectEffectsController.Build(owner));
        PersistentSystems.RegisterSystem(world,
            static owner => DialogControllerSystem.Build(Canvas.Create("dialogs", PersistentSystems.DialogSortOrder, owner).Object));
        PersistentSystems.RegisterSystem(world, SkipTutorialButton.Build);
        PersistentSystems.RegisterSystem(world, IdleTipTrigger.AddTo);
        PersistentSystems.RegisterSystem<TutorialController>(world);
    }
}
