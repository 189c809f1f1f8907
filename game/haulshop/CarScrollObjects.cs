namespace Vantor;

/// <summary>Scrolls through the haul shop's cars. All cars turn together, so that each has the same angle.</summary>
public class CarScrollObjects : ObjectsScroll<CarData, CarObjectsScrollCell, ContextCarsScroll>
{
    /// <summary>Turns the turntable, and the cars of all cells.</summary>
    public SyncAutoRotation autoRotation = null!;
    public SceneObject turntable = null!;

    /// <summary>Creates the cells and lets the cars in them turn.</summary>
    protected override void CreatePoolCells()
    {
        base.CreatePoolCells();
        autoRotation.transformRotationList = [turntable, .. poolCellList.Select(static cell => cell.carParent)];
    }
}
