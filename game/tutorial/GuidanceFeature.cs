using Vantor.DialogSystem;

namespace Vantor.Tutorial;

/// <summary>Adds the systems that guide the player in tutorials: pointing effects and dialogues. They work in all scenes.</summary>
public sealed class GuidanceFeature : IFeature
{
    public void AddTo(World world)
    {
        LastingSystems.Add(world, static owner => ObjectEffectsController.Build(owner));
        LastingSystems.Add(world, static owner => DialogControllerSystem.Build(Canvas.Create("dialogs", LastingSystems.DialogOrder, owner).Object));
        LastingSystems.Add(world, SkipLessons.Build);
        LastingSystems.Add(world, WayOnTipsNotificationTriggerComponent.Build);
        LastingSystems.Add<TutorialController>(world);
    }
}
