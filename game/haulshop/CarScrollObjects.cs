namespace Vantor;

/// <summary>Scrolls through the haul shop's cars. All of them turn together.</summary>
public class CarScrollObjects : ObjectsScroll<CarData, CarObjectsScrollCell, ContextCarsScroll>
{
    public SyncAutoRotation autoRotation = null!;

    protected override void CreatePoolCells()
    {
        base.CreatePoolCells();
        autoRotation.transformRotationList = poolCellList.ConvertAll(static cell => cell.carParent);
    }
}
