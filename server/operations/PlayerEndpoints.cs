namespace Vantor.Server;

/// <summary>Handles requests under "player/": loads the player's state, changes the name and avatar, and discards materials.</summary>
public sealed class PlayerEndpoints : FeatureEndpoints
{
    readonly Settings settings;

    public PlayerEndpoints(Settings settings)
    {
        this.settings = settings;
        MapGet(EndpointType.GetPlayerGameState, LoadState);
        MapPut<PlayerInfoResponse>(EndpointType.PutUpdatePlayerInfo, UpdatePlayerInfo);
        MapPost<RemoveMaterialsRequest>(EndpointType.PostRemoveMaterials, RemoveMaterials);
    }

    /// <summary>Returns the player's complete state, with the mystery boxes that the player hasn't seen yet. From then on, these count as seen.</summary>
    static PlayerData LoadState(Player player, DateTime now)
    {
        player.UpdatePublicProfile();
        var state = player.ReadFullState(now);

        var unseenBoxes = player.GetReadOnly<UnseenMysteryBoxesRecord>().boxes;
        if (unseenBoxes.Count > 0)
        {
            state.mysteryboxData = unseenBoxes;
            player.Set(new UnseenMysteryBoxesRecord());
        }

        return state;
    }

    /// <summary>Changes the player's name and avatar. A new name must be short plain text without forbidden words.</summary>
    PlayerInfoResponse UpdatePlayerInfo(Player player, PlayerInfoResponse request, DateTime now)
    {
        var info = request.playerInfo ?? new();
        var name = (info.username ?? "").Trim();
        if (name != player.Profile.username)
        {
            ApiException.ThrowUnless(name.Length is > 0 and <= PlayerInfoData.MaxNameLength, "The name is too short or too long");
            ApiException.ThrowUnless(PlayerInfoData.IsValidName(name), "The name is no plain text");
            ApiException.ThrowUnless(!settings.ForbiddenWords.IsMatch(name), "The name holds a forbidden word");
        }

        var avatarCount = settings.Get<SettingsPlayerCustomizeScriptable>().Data.maxAvatar;
        ApiException.ThrowUnless(info.avatarIndex >= 0 && info.avatarIndex < avatarCount, "There is no such avatar");

        player.Profile.username = name;
        player.Profile.avatarIndex = info.avatarIndex;
        return new() { playerInfo = player.Profile };
    }

    static GameResponseBase RemoveMaterials(Player player, RemoveMaterialsRequest request, DateTime now)
    {
        var material = player.Wallet.materialsWallet.materialsData.Find(entry => entry.currencyType == request.materialType);
        ApiException.ThrowUnless(request.amount >= 0 && request.amount <= material?.value, "The player doesn't have that much");
        material.value -= request.amount;
        return new() { playerWallet = player.Wallet };
    }
}
