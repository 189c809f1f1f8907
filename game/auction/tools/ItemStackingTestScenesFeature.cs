namespace Vantor;

/// <summary>Registers a scene that shows all items side by side, each with the free area on its top.</summary>
public sealed class ItemStackingTestScenesFeature : IFeature
{
    const int Columns = 18;
    const float Distance = 2.6f;

    public void AddTo(World world) => world.Scenes.Register("top-spaces", static _ =>
    {
        var items = new SceneObject("finds");
        items.Add<SceneLighting>();
        foreach (var (index, item) in GameData.Items.RecordContainers
            .Where(static item => ModelLibrary.Shared.ContainsModel(item.Data.id)).Index())
            items.AddModel(item.Data.id, new Vector3(index % Columns - Columns / 2, 0, -index / Columns) * Distance);
        new SceneObject("view").AddCamera(new(-1, 33, 10), new(-1, 0, -11), 46);
        items.Add<TopSpaceGenerator>();
    });
}
