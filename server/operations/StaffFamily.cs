namespace Vantor.Server;

/// <summary>Handles the staff's requests under "admin/tools/", which name the player whom they change. The answers don't contain the player's changed records,
/// because the caller is somebody else.</summary>
public sealed class StaffFamily : Family
{
    public StaffFamily()
    {
        Post<NewBackupRequest>(EndpointType.PostAdminBackupGameState, Backup);
        Post<BackupRequest>(EndpointType.PostAdminRestoreGameState, Restore);
        Delete<BackupRequest>(EndpointType.DeleteAdminBackupGameState, DeleteBackup);
        Get(EndpointType.GetAdminGameStateBackups, static (player, _) => new { backups = player.Get<Backups>().entries.Select(static entry => entry.about) });
        Get(EndpointType.GetAdminFullGameState, static (player, now) => player.ReadState(now));
        Post<PlayerData>(EndpointType.PostAdminSaveFullGameState, SaveAll);
    }

    static readonly object done = new { code = 200 };

    static object Backup(Player player, NewBackupRequest request, DateTime now)
    {
        var entries = player.Get<Backups>().entries;
        entries.Add(new()
        {
            about = new()
            {
                id = NewPlayers.NewId(),
                userId = player.Id,
                tag = request.tag,
                description = request.desc,
                creation = now.ToString("O"),
                clientVersion = player.Get<NewPlayers.Account>().clientVersion,
                numControl = entries.Select(static entry => entry.about.numControl).DefaultIfEmpty().Max() + 1,
            },
            rows = player.ReadRows(without: typeof(Backups)),
        });
        return done;
    }

    static object Restore(Player player, BackupRequest request, DateTime now)
    {
        var backup = Find(player, request);
        if (backup.state is { } state)
            player.ReplaceAll(Copy(state));
        else
            player.ReplaceRows(backup.rows, without: typeof(Backups));
        return done;
    }

    static object DeleteBackup(Player player, BackupRequest request, DateTime now)
    {
        player.Get<Backups>().entries.Remove(Find(player, request));
        return done;
    }

    static object SaveAll(Player player, PlayerData state, DateTime now)
    {
        player.ReplaceAll(state);
        return done;
    }

    static Backup Find(Player player, BackupRequest request) =>
        player.Get<Backups>().entries.Find(entry => entry.about.id == request.backupId) ?? throw Refusal.NotFound("There is no such backup");

    static PlayerData Copy(PlayerData state) => GameJson.Read<PlayerData>(GameJson.Write(state))!;
}
