namespace Vex.VFX.Particles;

/// <summary>A value for each axis.</summary>
public readonly record struct ParticleSystemData(ParticleValue x, ParticleValue y, ParticleValue z);
