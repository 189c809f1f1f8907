namespace Vantor.Server;

/// <summary>Handles the staff's requests under "admin/tools/". Each request names the player whose data it reads or changes.</summary>
public sealed class StaffEndpoints : FeatureEndpoints
{
    public StaffEndpoints()
    {
        MapPost<CreateBackupRequest>(EndpointType.PostAdminBackupGameState, CreateBackup);
        MapPost<RestoreOrDeleteBackupRequest>(EndpointType.PostAdminRestoreGameState, RestoreBackup);
        MapDelete<RestoreOrDeleteBackupRequest>(EndpointType.DeleteAdminBackupGameState, DeleteBackup);
        MapGet(EndpointType.GetAdminGameStateBackups,
            static (player, _) => new { backups = player.Get<BackupsRecord>().entries.Select(static entry => entry.about) });
        MapGet(EndpointType.GetAdminFullGameState, static (player, now) => player.ReadFullState(now));
        MapPost<PlayerData>(EndpointType.PostAdminSaveFullGameState, SaveState);
    }

    static readonly object successResponse = new { code = 200 };

    static object CreateBackup(Player player, CreateBackupRequest request, DateTime now)
    {
        var backups = player.Get<BackupsRecord>().entries;
        var highestNumber = backups.Select(static backup => backup.about.numControl).DefaultIfEmpty().Max();
        var description = new GameStateSaveData
        {
            id = NewPlayerFactory.CreateRandomObjectId(),
            userId = player.Id,
            tag = request.tag,
            description = request.desc,
            creation = now.ToString("O"),
            clientVersion = player.Get<NewPlayerFactory.AccountRecord>().clientVersion,
            numControl = highestNumber + 1,
        };

        // a backup doesn't contain the earlier backups
        var rows = player.ReadRows(excludedTypes: typeof(BackupsRecord));
        backups.Add(new() { about = description, rows = rows });
        return successResponse;
    }

    static object RestoreBackup(Player player, RestoreOrDeleteBackupRequest request, DateTime now)
    {
        var backup = FindBackup(player, request);
        // only backups from older server versions contain the complete state
        if (backup.state is not null)
            player.ReplaceFullState(CopyState(backup.state));
        else
            player.ReplaceRows(backup.rows, excludedTypes: typeof(BackupsRecord));
        return successResponse;
    }

    static object DeleteBackup(Player player, RestoreOrDeleteBackupRequest request, DateTime now)
    {
        player.Get<BackupsRecord>().entries.Remove(FindBackup(player, request));
        return successResponse;
    }

    static object SaveState(Player player, PlayerData state, DateTime now)
    {
        player.ReplaceFullState(state);
        return successResponse;
    }

    static PlayerBackup FindBackup(Player player, RestoreOrDeleteBackupRequest request) =>
        player.Get<BackupsRecord>().entries.Find(entry => entry.about.id == request.backupId) ?? throw ApiException.NotFound("There is no such backup");

    /// <summary>Copies a state, so that changes to the player don't change the backup.</summary>
    static PlayerData CopyState(PlayerData state) => GameJson.Deserialize<PlayerData>(GameJson.Serialize(state))!;
}
