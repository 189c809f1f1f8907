namespace Vantor;

/// <summary>Registers a scene that shows all items side by side, each with the free area on its top.</summary>
public sealed class ItemStackingTestScenesFeature : IFeature
{
    const int Columns = 18;
    const float DistanceMetres = 2.6f;

    public void AddTo(World world) => world.Scenes.Register("top-spaces", static _ => BuildScene());

    /// <summary>Places all items in rows on the ground, and lets a camera look down on them.</summary>
    static void BuildScene()
    {
        var items = new SceneObject("finds");
        items.Add<SceneLighting>();

        var itemsWithModel = GameData.Items.RecordContainers.Where(static item => ModelLibrary.Shared.ContainsModel(item.Data.id));
        foreach (var (index, item) in itemsWithModel.Index())
        {
            // the middle column is at 0. Each row is farther away from the camera than the previous one
            var column = index % Columns - Columns / 2;
            var row = index / Columns;
            items.AddModel(item.Data.id, new Vector3(column, 0, -row) * DistanceMetres);
        }

        new SceneObject("view").AddCamera(position: new(-1, 33, 10), target: new(-1, 0, -11), fieldOfView: 46);

        // draws the free area on the top of each item
        items.Add<TopSpaceGenerator>();
    }
}
