namespace Vantor;

/// <summary>Scrolls through the haul shop's cars. All cars turn together, so that each has the same angle.</summary>
public class CarScrollObjects : ObjectsScroll<CarData, CarObjectsScrollCell, ContextCarsScroll>
{
    public SyncAutoRotation autoRotation = null!;

    protected override void CreatePoolCells()
    {
        base.CreatePoolCells();
        autoRotation.transformRotationList = poolCellList.ConvertAll(static cell => cell.carParent);
    }
}
