namespace Vantor;

/// <summary>Registers the list of the city's incomes and the button that opens it.</summary>
public sealed class IncomesFeature : IFeature
{
    public void AddTo(World world)
    {
        ScenePages.AddPage(world, new(CityPages.Incomes, CityIncomeMenu.Build) { KeepsTopBar = true, CoversCity = true });
        CityMainPage.AddButton(world, CityPageArea.RightEdge, 100, CityIncomeButtonController.AddIncomesButton);
    }
}
