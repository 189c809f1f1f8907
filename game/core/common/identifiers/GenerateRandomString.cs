using System.Security.Cryptography;

namespace Vantor.Utils;

/// <summary>Generates random strings that can't be guessed. They prove that a response belongs to a request.</summary>
public static class GenerateRandomString
{
    const string AllowedCharacters = "0123456789ABCDEFGHIJKLMNOPQRSTUVXYZabcdefghijklmnopqrstuvwxyz-._";

    public static string Generate(int length) => length > 0
        ? RandomNumberGenerator.GetString(AllowedCharacters, length)
        : throw new ArgumentException("Expected nonce to have positive length", nameof(length));

    /// <summary>Returns the hash of a nonce. The hash can be sent before the nonce itself is revealed.</summary>
    public static string GenerateSHA256NonceFromRawNonce(string rawNonce) => Convert.ToHexStringLower(SHA256.HashData(Encoding.UTF8.GetBytes(rawNonce)));
}
