using Vantor.UI;

namespace Vantor.BigTasks;

/// <summary>Vault door in front of a Big 5 item, with a bolt for each task.</summary>
public sealed class VaultDoorView : Component
{
    const float Size = 300, ItemSize = 190, ClosedBoltPosition = 112, BoltMoveDistance = 50;

    static readonly BoxStyle boltStyle = new()
    {
        Fill = Colour.FromHex("E6ECF2"),
        FillBelow = Colour.FromHex("97A4B3"),
        Radius = 9,
        Edge = 4,
        EdgeColour = Colour.FromHex("5B6472"),
        Shadow = 6,
        ShadowDrop = 3,
        ShadowColour = new(0, 0, 0, 0.35f),
    };

    Image door = null!;

    /// <summary>Picture of the item, shown in the open vault once the player has won it.</summary>
    Image itemImage = null!;
    SceneObject light = null!;
    SceneObject[] bolts = [];
    AddressableAsset<Picture>? itemPicture;
    string shown = "";
    int openBolts;

    /// <param name="running">The tasks that still lock the vault; null when there are none.</param>
    public void Fill(Big5Item item, AuctionBigTasksData? running)
    {
        var isSame = shown == $"{item.Pin.id}_{item.Order}";
        shown = $"{item.Pin.id}_{item.Order}";
        SetDoorPicture(item.IsWon ? "find_vault-open" : item.AreTasksDone ? "find_vault-ajar" : "find_vault");
        light.SetActive(item.AreTasksDone || item.IsWon);
        for (var index = 0; index < bolts.Length; index++)
        {
            bolts[index].SetActive(!light.ActiveSelf);
            var isDrawn = running?.GetTaskByOrder(index + 1)?.collected == true;
            MoveBolt(bolts[index], isDrawn, isSame && isDrawn && (openBolts & 1 << index) == 0);
            openBolts = isDrawn ? openBolts | 1 << index : openBolts & ~(1 << index);
        }
        Show(item).Forget();
    }

    void SetDoorPicture(string picture) => door.Picture = Icons.Portrait(picture);

    static void MoveBolt(SceneObject bolt, bool isDrawn, bool isSeen)
    {
        if (!isSeen)
        {
            bolt.Rect!.AnchoredPosition = bolt.Rect.AnchoredPosition with { X = isDrawn ? ClosedBoltPosition - BoltMoveDistance : ClosedBoltPosition };
            return;
        }
        Send(new TriggerAudio(new PlayAudioData { audioClip = AudioList.GOALS_BOLT }));
        bolt.TweenLocalPosition(bolt.LocalPosition with { X = bolt.LocalPosition.X - BoltMoveDistance }, 0.18f, Ease.QuadIn);
    }

    /// <summary>Shows the picture of a won item. A picture is ignored if another item is shown by the time it is loaded.</summary>
    async Task Show(Big5Item item)
    {
        itemImage.Object.SetActive(item.IsWon);
        if (!item.IsWon || item.Slot?.itemConfig is not { } kind || itemPicture?.GetPath() == kind.Data.GetIconAddressableID())
            return;
        itemPicture?.Release();
        var wanted = itemPicture = new(kind.Data.GetIconAddressableID());
        if (await wanted.Load() is { } picture && wanted == itemPicture)
            itemImage.Picture = picture;
    }

    protected override void OnDestroyed() => itemPicture?.Release();

    /// <summary>Plays the opening animation: the last bolts slide back, the wheel turns and light shines out.</summary>
    public IEnumerator Open(float seconds)
    {
        for (var index = 0; index < bolts.Length; index++)
            if ((openBolts & 1 << index) == 0)
                MoveBolt(bolts[index], isDrawn: true, isSeen: true);
        yield return new WaitSeconds(0.3f);
        Send(new TriggerAudio(new PlayAudioData { audioClip = AudioList.GOALS_WHEEL }));
        yield return door.Object.TweenPunch(new(0, 0, 7), seconds);
        SetDoorPicture("find_vault-ajar");
        Send(new TriggerAudio(new PlayAudioData { audioClip = AudioList.GOALS_FIND }));
        light.SetActive(true);
        light.LocalScale = new(0.3f);
        yield return light.TweenScale(Vector3.One, 0.5f, Ease.BackOut);
    }

    public static VaultDoorView Build(SceneObject parent)
    {
        var home = parent.Child("vault");
        home.Rect!.SizeDelta = new(Size);
        return home.Add<VaultDoorView>(vault =>
        {
            vault.light = home.Child("light").PinAt(new(0.5f), new(10));
            vault.light.Rays(Colour.FromHex("FFE27A"), 420);
            vault.bolts = [.. Enumerable.Range(0, 3).Select(index =>
            {
                var one = home.Child($"bolt {index + 1}").PinAt(new(0.5f), new(74, 30), new(ClosedBoltPosition, 56 - 56 * index));
                one.AddBackground(boltStyle);
                return one;
            })];
            vault.door = home.Picture(null, Size);
            vault.door.Object.FillParent();
            vault.door.Object.Add<TextureLayer>();
            vault.itemImage = home.Picture(null, ItemSize);
            vault.itemImage.Object.PinAt(new(0.5f), new(ItemSize), new(15, 5));
            vault.itemImage.Object.Add<TextureLayer>();
        });
    }
}
