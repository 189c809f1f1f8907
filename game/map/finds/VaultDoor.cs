using Vantor.UI;

namespace Vantor.BigTasks;

/// <summary>The door before a great find, with a bolt for every task.</summary>
public sealed class VaultDoor : Component
{
    const float Size = 300, FindSize = 190, Reach = 112, Drawn = 50;

    static readonly BoxStyle bolt = new() { Fill = Colour.FromHex("E6ECF2"), FillBelow = Colour.FromHex("97A4B3"), Radius = 9, Edge = 4, EdgeColour = Colour.FromHex("5B6472"), Shadow = 6, ShadowDrop = 3, ShadowColour = new(0, 0, 0, 0.35f) };

    Image door = null!;

    /// <summary>What was won stands in the open vault.</summary>
    Image find = null!;
    SceneObject light = null!;
    SceneObject[] bolts = [];
    AddressableAsset<Picture>? findPicture;
    string shown = "";
    int drawn;

    /// <param name="running">The tasks that still keep it closed; none when there are none.</param>
    public void Fill(GreatFind one, AuctionBigTasksData? running)
    {
        var isSame = shown == $"{one.Pin.id}_{one.Order}";
        shown = $"{one.Pin.id}_{one.Order}";
        SetDoor(one.IsWon ? "find_vault-open" : one.IsOpen ? "find_vault-ajar" : "find_vault");
        light.SetActive(one.IsOpen || one.IsWon);
        for (var index = 0; index < bolts.Length; index++)
        {
            bolts[index].SetActive(!light.ActiveSelf);
            var isDrawn = running?.GetTaskByOrder(index + 1)?.collected == true;
            Draw(bolts[index], isDrawn, isSame && isDrawn && (drawn & 1 << index) == 0);
            drawn = isDrawn ? drawn | 1 << index : drawn & ~(1 << index);
        }
        Show(one).Forget();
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

    /// <summary>A picture that comes late is dropped.</summary>
    async Task Show(GreatFind one)
    {
        find.Object.SetActive(one.IsWon);
        if (!one.IsWon || one.Slot?.itemConfig is not { } kind || findPicture?.GetPath() == kind.Data.GetIconAddressableID())
            return;
        findPicture?.Release();
        var wanted = findPicture = new(kind.Data.GetIconAddressableID());
        if (await wanted.Load() is { } picture && wanted == findPicture)
            find.Picture = picture;
    }

    protected override void OnDestroyed() => findPicture?.Release();

    /// <summary>The last bolt goes, the wheel turns, golden light falls out.</summary>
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
