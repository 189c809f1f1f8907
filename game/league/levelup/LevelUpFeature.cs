namespace Vantor;

/// <summary>New levels are celebrated in the city.</summary>
public sealed class LevelUpFeature : IFeature
{
    public void AddTo(World world)
    {
        CitySystems.Add<LevelUpController>(world);
        ScenePages.Add(world, new(LevelUpController.IN_LEVEL_UP_PAGE, LevelUpFX.Build)
        {
            IsPopup = true,
            KeepsTopBar = true,
            Queue = (QueueKind.Due, 10),
        });
    }
}
