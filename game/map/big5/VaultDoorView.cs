using Vantor.UI;

namespace Vantor.BigTasks;

/// <summary>The vault door in front of a Big 5 item. It has a bolt for each task that unlocks the item's auction.</summary>
public sealed class VaultDoorView : Component
{
    const int BoltCount = 3;
    const float DoorSize = 300, ItemSize = 190, ClosedBoltPosition = 112, BoltMoveDistance = 50;

    static readonly BoxStyle boltStyle = new()
    {
        FillColour = Colour.FromHex("E6ECF2"),
        GradientBottomColour = Colour.FromHex("97A4B3"),
        CornerRadius = 9,
        EdgeHeight = 4,
        EdgeColour = Colour.FromHex("5B6472"),
        ShadowWidth = 6,
        ShadowOffset = 3,
        ShadowColour = new(0, 0, 0, 0.35f),
    };

    Image doorImage = null!;

    /// <summary>Picture of the item, which is shown in the open vault after the player has won it.</summary>
    Image itemImage = null!;
    SceneObject lightObject = null!;
    SceneObject[] bolts = [];
    readonly bool[] areBoltsOpen = new bool[BoltCount];

    /// <summary>The file with the picture of the shown item.</summary>
    AddressableAsset<Picture>? itemPictureAsset;
    string shownItemId = "";

    /// <summary>Shows the vault door of an item. If a task has been completed since the last call, its bolt slides open.</summary>
    /// <param name="tasksToUnlock">The tasks that the player must complete to unlock the door, or null if there are none at the moment.</param>
    public void ShowDoorForItem(Big5CollectionItem item, AuctionBigTasksData? tasksToUnlock)
    {
        var itemId = $"{item.Pin.id}_{item.AuctionNumber}";
        var isSameItem = itemId == shownItemId;
        shownItemId = itemId;

        // an unlocked door has no bolts, and light shines out
        var isDoorUnlocked = item.AreTasksDone || item.IsWon;
        SetDoorPicture(GetDoorPictureName(item));
        lightObject.SetActive(isDoorUnlocked);
        for (var index = 0; index < bolts.Length; index++)
        {
            bolts[index].SetActive(!isDoorUnlocked);

            // each task opens one bolt
            var isTaskDone = tasksToUnlock?.GetTaskByOrder(index + 1)?.collected == true;
            ShowBolt(index, isOpen: isTaskDone, isSameItem);
        }

        ShowItemPicture(item).Forget();
    }

    /// <summary>Shows a bolt at its open or closed position. If it belongs to the same item as before and has just been opened, it slides there.</summary>
    void ShowBolt(int index, bool isOpen, bool isSameItem)
    {
        var hasJustOpened = isSameItem && isOpen && !areBoltsOpen[index];
        if (hasJustOpened)
            SlideBoltOpen(bolts[index]);
        else
            PlaceBolt(bolts[index], isOpen);
        areBoltsOpen[index] = isOpen;
    }

    static string GetDoorPictureName(Big5CollectionItem item)
    {
        if (item.IsWon)
            return "find_vault-open";

        return item.AreTasksDone ? "find_vault-ajar" : "find_vault";
    }

    void SetDoorPicture(string picture) => doorImage.Picture = Icons.GetModelPicture(picture);

    /// <summary>Lets a closed bolt slide to the left, with a sound.</summary>
    static void SlideBoltOpen(SceneObject bolt)
    {
        Send(new TriggerAudio(new PlayAudioData { audioClip = AudioList.GOALS_BOLT }));
        bolt.TweenLocalPosition(bolt.LocalPosition with { X = bolt.LocalPosition.X - BoltMoveDistance }, 0.18f, Ease.QuadIn);
    }

    /// <summary>Places a bolt at its open or closed position, without an animation.</summary>
    static void PlaceBolt(SceneObject bolt, bool isOpen)
    {
        var x = isOpen ? ClosedBoltPosition - BoltMoveDistance : ClosedBoltPosition;
        bolt.Rect!.AnchoredPosition = bolt.Rect.AnchoredPosition with { X = x };
    }

    /// <summary>Loads and shows the item's picture if the player has won it.</summary>
    async Task ShowItemPicture(Big5CollectionItem item)
    {
        itemImage.Object.SetActive(item.IsWon);
        var pictureId = item.CollectionSlot?.itemConfig?.Data.GetIconAddressableID();
        if (!item.IsWon || pictureId is null)
            return;

        var isAlreadyShown = itemPictureAsset?.GetPath() == pictureId;
        if (isAlreadyShown)
            return;

        itemPictureAsset?.Release();
        var requestedAsset = new AddressableAsset<Picture>(pictureId);
        itemPictureAsset = requestedAsset;
        var picture = await requestedAsset.Load();

        // another item may be shown when the picture has been loaded
        var isStillNeeded = itemPictureAsset == requestedAsset;
        if (picture is not null && isStillNeeded)
            itemImage.Picture = picture;
    }

    protected override void OnDestroyed() => itemPictureAsset?.Release();

    /// <summary>Plays the animation that opens the vault: the remaining bolts slide back, the wheel turns and light shines out.</summary>
    /// <param name="seconds">The time in which the wheel turns.</param>
    public IEnumerator PlayOpening(float seconds)
    {
        for (var index = 0; index < bolts.Length; index++)
            if (!areBoltsOpen[index])
                SlideBoltOpen(bolts[index]);
        yield return new WaitSeconds(0.3f);

        Send(new TriggerAudio(new PlayAudioData { audioClip = AudioList.GOALS_WHEEL }));
        yield return doorImage.Object.TweenRotationSwing(new(0, 0, 7), seconds);

        SetDoorPicture("find_vault-ajar");
        Send(new TriggerAudio(new PlayAudioData { audioClip = AudioList.GOALS_FIND }));
        lightObject.SetActive(true);
        lightObject.LocalScale = new(0.3f);
        yield return lightObject.TweenScale(Vector3.One, 0.5f, Ease.BackOut);
    }

    public static VaultDoorView Build(SceneObject parent)
    {
        var root = parent.AddChild("vault");
        root.Rect!.SizeDelta = new(DoorSize);
        return root.Add<VaultDoorView>(vault =>
        {
            // from back to front: the light, the bolts, the door and the item
            vault.lightObject = root.AddChild("light").PinAt(Anchor.Centre, size: new(10));
            vault.lightObject.AddLightRays(Colour.FromHex("FFE27A"), diameter: 420);
            vault.bolts = [.. Enumerable.Range(0, BoltCount).Select(index => BuildBolt(root, index))];
            vault.doorImage = root.AddEmptyPicture(DoorSize);
            vault.doorImage.FillParent();
            vault.itemImage = root.AddEmptyPicture(ItemSize);
            vault.itemImage.PinAt(Anchor.Centre, size: new(ItemSize), offset: new(15, 5));

            // both pictures have textures of their own, so that the door can turn without being painted again
            vault.doorImage.Object.Add<CachedUiLayer>();
            vault.itemImage.Object.Add<CachedUiLayer>();
        });
    }

    /// <summary>Builds one of the bolts, which are below each other at the right edge of the door.</summary>
    static SceneObject BuildBolt(SceneObject parent, int index)
    {
        var y = 56 - 56 * index;
        var bolt = parent.AddChild($"bolt {index + 1}").PinAt(Anchor.Centre, size: new(74, 30), offset: new(ClosedBoltPosition, y));
        bolt.AddBackground(boltStyle);
        return bolt;
    }
}
