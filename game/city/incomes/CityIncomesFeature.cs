namespace Vantor;

/// <summary>Registers the list of the city's incomes and the button that opens it.</summary>
public sealed class CityIncomesFeature : IFeature
{
    public void AddTo(World world)
    {
        ScenePages.AddPage(world, new(CityPages.CityIncome, CityIncomeMenu.Build) { KeepsTopBar = true, CoversCity = true });
        CityMainPage.AddButton(world, CityPageArea.RightEdge, positionInArea: 100, CityIncomeButtonController.AddIncomesButton);
    }
}
