using Vantor.UI;

namespace Vantor.BigTasks;

/// <summary>Vault door in front of a Big 5 item, with a bolt for each task.</summary>
public sealed class VaultDoor : Component
{
    const float Size = 300, FindSize = 190, Reach = 112, Drawn = 50;

    static readonly BoxStyle bolt = new() { Fill = Colour.FromHex("E6ECF2"), FillBelow = Colour.FromHex("97A4B3"), Radius = 9, Edge = 4, EdgeColour = Colour.FromHex("5B6472"), Shadow = 6, ShadowDrop = 3, ShadowColour = new(0, 0, 0, 0.35f) };

    Image door = null!;

    /// <summary>Picture of the item, shown in the open vault once the player has won it.</summary>
    Image find = null!;
    SceneObject light = null!;
    SceneObject[] bolts = [];
    AddressableAsset<Picture>? findPicture;
    string shown = "";
    int drawn;

    /// <param name="running">The tasks that still lock the vault; null when there are none.</param>
    public void Fill(GreatFind item, AuctionBigTasksData? running)
    {
        var isSame = shown == $"{item.Pin.id}_{item.Order}";
        shown = $"{item.Pin.id}_{item.Order}";
        SetDoor(item.IsWon ? "find_vault-open" : item.IsOpen ? "find_vault-ajar" : "find_vault");
        light.SetActive(item.IsOpen || item.IsWon);
        for (var index = 0; index < bolts.Length; index++)
        {
            bolts[index].SetActive(!light.ActiveSelf);
            var isDrawn = running?.GetTaskByOrder(index + 1)?.collected == true;
            Draw(bolts[index], isDrawn, isSame && isDrawn && (drawn & 1 << index) == 0);
            drawn = isDrawn ? drawn | 1 << index : drawn & ~(1 << index);
        }
        Show(item).Forget();
    }

    void SetDoor(string picture) => door.Picture = Icons.Portrait(picture);

    static void Draw(SceneObject bolt, bool isDrawn, bool isSeen)
    {
        if (!isSeen)
        {
            bolt.Rect!.AnchoredPosition = bolt.Rect.AnchoredPosition with { X = isDrawn ? Reach - Drawn : Reach };
            return;
        }
        Send(new TriggerAudio(new PlayAudioData { audioClip = AudioList.GOALS_BOLT }));
        bolt.TweenLocalPosition(bolt.LocalPosition with { X = bolt.LocalPosition.X - Drawn }, 0.18f, Ease.QuadIn);
    }

    /// <summary>Shows the picture of a won item. A picture is ignored if another item is shown by the time it is loaded.</summary>
    async Task Show(GreatFind item)
    {
        find.Object.SetActive(item.IsWon);
        if (!item.IsWon || item.Slot?.itemConfig is not { } kind || findPicture?.GetPath() == kind.Data.GetIconAddressableID())
            return;
        findPicture?.Release();
        var wanted = findPicture = new(kind.Data.GetIconAddressableID());
        if (await wanted.Load() is { } picture && wanted == findPicture)
            find.Picture = picture;
    }

    protected override void OnDestroyed() => findPicture?.Release();

    /// <summary>Plays the opening animation: the last bolts slide back, the wheel turns and light shines out.</summary>
    public IEnumerator Open(float seconds)
    {
        for (var index = 0; index < bolts.Length; index++)
            if ((drawn & 1 << index) == 0)
                Draw(bolts[index], isDrawn: true, isSeen: true);
        yield return new WaitSeconds(0.3f);
        Send(new TriggerAudio(new PlayAudioData { audioClip = AudioList.GOALS_WHEEL }));
        yield return door.Object.TweenPunch(new(0, 0, 7), seconds);
        SetDoor("find_vault-ajar");
        Send(new TriggerAudio(new PlayAudioData { audioClip = AudioList.GOALS_FIND }));
        light.SetActive(true);
        light.LocalScale = new(0.3f);
        yield return light.TweenScale(Vector3.One, 0.5f, Ease.BackOut);
    }

    public static VaultDoor Build(SceneObject parent)
    {
        var home = parent.Child("vault");
        home.Rect!.SizeDelta = new(Size);
        return home.Add<VaultDoor>(vault =>
        {
            vault.light = home.Child("light").Pinned(new(0.5f), new(10));
            vault.light.Rays(Colour.FromHex("FFE27A"), 420);
            vault.bolts = [.. Enumerable.Range(0, 3).Select(index =>
            {
                var one = home.Child($"bolt {index + 1}").Pinned(new(0.5f), new(74, 30), new(Reach, 56 - 56 * index));
                one.Painted(bolt);
                return one;
            })];
            vault.door = home.Picture(null, Size);
            vault.door.Object.Filling();
            vault.door.Object.Add<Layer>();
            vault.find = home.Picture(null, FindSize);
            vault.find.Object.Pinned(new(0.5f), new(FindSize), new(15, 5));
            vault.find.Object.Add<Layer>();
        });
    }
}
