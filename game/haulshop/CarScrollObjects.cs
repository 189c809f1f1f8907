namespace Vantor;

/// <summary>The cars of the haul shop, one after the other on a turntable. All of them turn in step.</summary>
public class CarScrollObjects : ObjectsScroll<CarData, CarObjectsScrollCell, ContextCarsScroll>
{
    public SyncAutoRotation autoRotation = null!;

    protected override void CreatePoolCells()
    {
        base.CreatePoolCells();
        autoRotation.transformRotationList = poolCellList.ConvertAll(static cell => cell.carParent);
    }
}
