/*
 * Converts requests and responses to and from protobuf bytes, in two layers around the encryption.
 * For a request, the payload is serialized first and the envelope after encryption; for a
 * response, the outer message is parsed first and the payload after decryption.
 */
using EmberwickGames.Protocol.AdService;
using Google.Protobuf;

namespace EmberwickGames.Ads.Internal.Backend;

/// <summary>
/// Serializes requests and parses responses. If that fails, the error is reported and the result is null.
/// </summary>
internal sealed class AdPoolRequestSerializer(AdModuleErrorReporter errors)
{
    public byte[]? SerializeRequest(AdPoolRequestEnvelope envelope) =>
        Try("serialize AdPoolRequest", () => envelope.ToWire().ToByteArray());

    public byte[]? SerializePayload(AdPoolRequestPayload payload) =>
        Try("serialize AdPoolRequestPayload", () => payload.ToWire().ToByteArray());

    public AdPoolResponse? ParseResponse(byte[] bytes) =>
        Try("deserialize AdPoolResponse", () => AdPoolResponse.From(B.Parser.ParseFrom(bytes)));

    public AdPoolResponsePayload? ParsePayload(byte[] bytes) =>
        Try("deserialize AdPoolResponsePayload", () => AdPoolResponsePayload.From(I.Parser.ParseFrom(bytes)));

    /// <summary>
    /// The delegate includes the conversion to or from the wire classes, so an exception there is
    /// caught too. T must be a class so that null can stand for failure.
    /// </summary>
    private T? Try<T>(string operation, Func<T> work)
        where T : class
    {
        try
        {
            return work();
        }
        catch (Exception exception)
        {
            errors.Report($"[AdPoolRequestSerializer] Failed to {operation}: {exception.Message}", exception);
            return null;
        }
    }
}
