namespace Vantor;

public class ContextGalleryRoomScroll : ContextBase;

/// <summary>The rooms of a gallery in a row. Scrolling moves the current room to the centre of the world. Rooms out of view are disabled.</summary>
public class GalleryRoomScrollObjects : ObjectsScroll<GalleryRoomData, GalleryRoomScrollCell, ContextGalleryRoomScroll>
{
    // a room is out of view when its distance from the centre exceeds this fraction of the distance between two rooms
    const float VisibleFraction = 0.995f;

    // the square of the distance in metres below which the rooms jump to their end position
    const float SnapDistanceSquared = 0.0004f;

    // the number of rooms that are loaded: the current room, the previous one and the next one
    const int CellCount = 3;

    protected override void CreatePoolCells()
    {
        poolCellsCount = items.Count > 1 ? CellCount : 1;
        interactable = items.Count > 1;
        base.CreatePoolCells();
    }

    protected override void OnStep()
    {
        if (items.Count > 0)
            base.OnStep();

        EndMovementNearCurrentRoom();
        ShowOnlyRoomsInView();
    }

    /// <summary>Ends the movement as soon as the current room is close to the centre, because shadows are redrawn in each frame until then.</summary>
    void EndMovementNearCurrentRoom()
    {
        // the rooms are moved to the left until the current one is in the centre
        var endPosition = new Vector3(-spacing * Index, 0, 0);
        var isNearEnd = Vector3.DistanceSquared(container.LocalPosition, endPosition) < SnapDistanceSquared;
        var isTouched = World.Input.Touches.Count > 0;
        if (isNearEnd && !isTouched)
            container.LocalPosition = endPosition;
    }

    void ShowOnlyRoomsInView()
    {
        foreach (var cell in poolCellList)
        {
            var distanceFromCentre = MathF.Abs(cell.Object.Position.X);
            var isInView = distanceFromCentre < spacing * VisibleFraction;
            cell.roomParent.SetActive(isInView);
        }
    }

    public static GalleryRoomScrollObjects Build(SceneObject parent) => parent.Add<GalleryRoomScrollObjects>(scroll =>
    {
        scroll.container = new SceneObject("rooms", parent);
        scroll.cellPrefab = new PooledTemplate<GalleryRoomScrollCell>("room", BuildCell);
        scroll.spacing = GalleryRoomFactory.RoomSpacing;
        scroll.movementType = ObjectsScroll<GalleryRoomData, GalleryRoomScrollCell, ContextGalleryRoomScroll>.MovementType.Lerp;
        scroll.speed = 9;
        scroll.scrollSensitivity = 0.9f;
    });

    static GalleryRoomScrollCell BuildCell(SceneObject container)
    {
        var cellObject = new SceneObject("room", container);
        return cellObject.Add<GalleryRoomScrollCell>(cell => cell.roomParent = new SceneObject("place", cellObject));
    }
}
