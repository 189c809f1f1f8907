namespace Vantor;

/// <summary>Adds the celebration of new player levels to the city.</summary>
public sealed class LevelUpFeature : IFeature
{
    public void AddTo(World world)
    {
        CitySystems.Add<LevelUpController>(world);
        ScenePages.Add(world, new(LevelUpController.IN_LEVEL_UP_PAGE, LevelUpFX.Build)
        {
            IsPopup = true,
            KeepsTopBar = true,
            Queue = (QueuedPageKind.Important, 10),
        });
    }
}
