namespace Vantor;

/// <summary>The list of what the city earns, and the way to it.</summary>
public sealed class IncomesFeature : IFeature
{
    public void AddTo(World world)
    {
        ScenePages.Add(world, new(CityPages.Incomes, CityIncomeMenu.Build) { KeepsTopBar = true, IsFull = true });
        CityMainPage.Add(world, CityEdge.Right, 100, CityIncomeButtonController.Build);
    }
}
