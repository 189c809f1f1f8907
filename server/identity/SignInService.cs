using System.Security.Cryptography;

namespace Vantor.Server;

/// <summary>Signs players in. A random credential on the player's device identifies the player, and is exchanged for short-lived tokens. The server stores only
/// its hash.</summary>
public sealed class SignInService(GameDatabase store, TokenService tokens)
{
    const int shortestCredential = 32;

    /// <summary>Signs in the player with this credential. An unknown credential creates a new player.</summary>
    public IdentityResponse SignIn(IdentityRequest request, DateTime now)
    {
        var credential = Hash(request.credential);
        var player = store.FindIdentity(credential);
        if (player is null && request.isReturning)
            throw ApiException.NotFound("Nobody knows this player");
        return Answer(player ?? store.FindOrAddIdentity(credential, Guid.NewGuid().ToString("N")), now);
    }

    /// <summary>Assigns another credential, such as that of an account, to the signed-in player.</summary>
    public IdentityResponse LinkCredential(string player, IdentityRequest request, DateTime now)
    {
        if (store.FindOrAddIdentity(Hash(request.credential), player) != player)
            throw ApiException.Conflict("This account belongs to another player");
        return Answer(player, now);
    }

    IdentityResponse Answer(string player, DateTime now) => new()
    {
        userId = player,
        token = tokens.Create(player, now),
        secondsValid = (int)TokenService.Lifetime.TotalSeconds,
        created = store.FindOrAddAccount(player, now),
        isFromCopy = store.IsRestoredFromBackup,
    };

    static byte[] Hash(string credential)
    {
        ApiException.ThrowUnless(credential.Length >= shortestCredential, "This is no credential");
        return SHA256.HashData(Encoding.UTF8.GetBytes(credential));
    }
}
