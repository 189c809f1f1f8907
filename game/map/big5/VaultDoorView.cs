using Vantor.UI;

namespace Vantor.BigTasks;

/// <summary>The vault door in front of a Big 5 item. It has a bolt for each task that unlocks the item's auction.</summary>
public sealed class VaultDoorView : Component
{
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
    AddressableAsset<Picture>? itemPicture;
    string shownItemId = "";
    int openBoltFlags;

    /// <param name="tasksToUnlock">The tasks that the player must complete to unlock the door, or null if there are none at the moment.</param>
    public void ShowDoorForItem(Big5CollectionItem item, AuctionBigTasksData? tasksToUnlock)
    {
        var isSameItem = shownItemId == $"{item.Pin.id}_{item.AuctionNumber}";
        shownItemId = $"{item.Pin.id}_{item.AuctionNumber}";
        SetDoorPicture(item.IsWon ? "find_vault-open" : item.AreTasksDone ? "find_vault-ajar" : "find_vault");
        lightObject.SetActive(item.AreTasksDone || item.IsWon);
        for (var index = 0; index < bolts.Length; index++)
        {
            bolts[index].SetActive(!lightObject.IsActiveSelf);
            var isOpen = tasksToUnlock?.GetTaskByOrder(index + 1)?.collected == true;
            MoveBolt(bolts[index], isOpen, isSameItem && isOpen && (openBoltFlags & 1 << index) == 0);
            openBoltFlags = isOpen ? openBoltFlags | 1 << index : openBoltFlags & ~(1 << index);
        }

        ShowItemPicture(item).Forget();
    }

    void SetDoorPicture(string picture) => doorImage.Picture = Icons.GetPortrait(picture);

    static void MoveBolt(SceneObject bolt, bool isOpen, bool isAnimated)
    {
        if (!isAnimated)
        {
            bolt.Rect!.AnchoredPosition = bolt.Rect.AnchoredPosition with { X = isOpen ? ClosedBoltPosition - BoltMoveDistance : ClosedBoltPosition };
            return;
        }

        Send(new TriggerAudio(new PlayAudioData { audioClip = AudioList.GOALS_BOLT }));
        bolt.TweenLocalPosition(bolt.LocalPosition with { X = bolt.LocalPosition.X - BoltMoveDistance }, 0.18f, Ease.QuadIn);
    }

    /// <summary>Loads and shows the item's picture if the player has won it. Ignores the picture if another item is shown when loading has finished.</summary>
    async Task ShowItemPicture(Big5CollectionItem item)
    {
        itemImage.Object.SetActive(item.IsWon);
        if (!item.IsWon || item.CollectionSlot?.itemConfig is not { } itemConfig || itemPicture?.GetPath() == itemConfig.Data.GetIconAddressableID())
            return;

        itemPicture?.Release();
        var requested = itemPicture = new(itemConfig.Data.GetIconAddressableID());
        if (await requested.Load() is { } picture && requested == itemPicture)
            itemImage.Picture = picture;
    }

    protected override void OnDestroyed() => itemPicture?.Release();

    /// <summary>Plays the animation that opens the vault: the remaining bolts slide back, the wheel turns and light shines out.</summary>
    public IEnumerator PlayOpening(float seconds)
    {
        for (var index = 0; index < bolts.Length; index++)
            if ((openBoltFlags & 1 << index) == 0)
                MoveBolt(bolts[index], isOpen: true, isAnimated: true);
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
            vault.lightObject = root.AddChild("light").PinAt(Anchor.Centre, size: new(10));
            vault.lightObject.AddLightRays(Colour.FromHex("FFE27A"), diameter: 420);
            vault.bolts = [.. Enumerable.Range(0, 3).Select(index =>
            {
                var bolt = root.AddChild($"bolt {index + 1}").PinAt(Anchor.Centre, size: new(74, 30), offset: new(ClosedBoltPosition, 56 - 56 * index));
                bolt.AddBackground(boltStyle);
                return bolt;
            })];
            vault.doorImage = root.AddEmptyPicture(DoorSize);
            vault.doorImage.FillParent();
            vault.doorImage.Object.Add<CachedUiLayer>();
            vault.itemImage = root.AddEmptyPicture(ItemSize);
            vault.itemImage.PinAt(Anchor.Centre, size: new(ItemSize), offset: new(15, 5));
            vault.itemImage.Object.Add<CachedUiLayer>();
        });
    }
}
