using System.Security.Cryptography;

namespace Vantor.Server;

/// <summary>Signs players in. A random credential on the player's device identifies the player, and is exchanged for short-lived tokens. The server stores only
/// its hash.</summary>
public sealed class Identities(Store store, Tokens tokens)
{
    const int shortestCredential = 32;

    /// <summary>Signs in the player with this credential. An unknown credential creates a new player.</summary>
    public IdentityAnswer SignIn(IdentityRequest request, DateTime now)
    {
        var credential = Hash(request.credential);
        var player = store.FindIdentity(credential);
        if (player is null && request.isReturning)
            throw Refusal.NotFound("Nobody knows this player");
        return Answer(player ?? store.FindOrAddIdentity(credential, Guid.NewGuid().ToString("N")), now);
    }

    /// <summary>Assigns another credential, such as that of an account, to the signed-in player.</summary>
    public IdentityAnswer Link(string player, IdentityRequest request, DateTime now)
    {
        if (store.FindOrAddIdentity(Hash(request.credential), player) != player)
            throw Refusal.Forbidden("This account belongs to another player");
        return Answer(player, now);
    }

    IdentityAnswer Answer(string player, DateTime now) => new()
    {
        userId = player,
        token = tokens.For(player, now),
        secondsValid = (int)Tokens.Lifetime.TotalSeconds,
        created = store.FindOrAddAccount(player, now),
        isFromCopy = store.IsFromCopy,
    };

    static byte[] Hash(string credential)
    {
        Refusal.Unless(credential.Length >= shortestCredential, "This is no credential");
        return SHA256.HashData(Encoding.UTF8.GetBytes(credential));
    }
}
